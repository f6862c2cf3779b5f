#pragma once
// Base of tests with a saved player of their own in a folder that is empty at first.
#include <filesystem>

#include "platform/SceneTest.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/storage/StorageManager.h"

class StorageTest : public SceneTest {
protected:
    StorageTest() {
        Reinstall();
        auto& settings = Sdk::ConfigurationController::Instance();
        settings.RijndaelKey = "a key of thirty-two letters long";
        settings.RijndaelIV = "sixteen letters!";
    }
    ~StorageTest() override {
        root.DestroyChildren();
        Frame(0);
        std::filesystem::remove_all(folder);
    }
    static Sdk::StorageManager& Storage() { return Sdk::StorageManager::Instance(); }
    Sdk::StorageManager& Start() {
        Storage().Init(folder);
        Frame(1.5);  // what is known about the device comes in
        return Storage();
    }
    // As after a new start of the program: what was not saved is gone.
    Sdk::StorageManager& Restart() {
        Storage().GetNode().DestroyNow();
        return Start();
    }
    // As on a device that never saw the game; Start comes next.
    void Reinstall() {
        Storage().GetNode().DestroyNow();
        Sdk::storageChanges = {};
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
    }

    // In memory: what is tested is the program, and the disk would take most of the time.
    const std::string folder = (std::filesystem::exists("/dev/shm") ? "/dev/shm/" : testing::TempDir()) +
                               "saved-player-" + std::to_string(getpid());
};
