#pragma once
// Base of tests that play against the local game and resource servers. A device is a folder and an id: several can be
// used in turn, each with what it had saved.
#include <filesystem>

#include "local/Services.h"
#include "platform/SceneTest.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/net/Http.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/storage/StorageManager.h"

class ServerTest : public SceneTest {
protected:
    static constexpr int64_t today = 1'750'000'000'000;

    ServerTest()
        : services({.dataFolder = folder / "server", .resourceFolder = folder / "published", .clock = [] {
                        return today + Platform::Clock::MsSinceBoot();
                    }}) {
        Platform::Clock::UseManual(today);
        Platform::Http::PretendReachability(2);
        auto& settings = Sdk::ConfigurationController::Instance();
        settings.API_Server_URL_Beta = services.GameAddress();
        settings.API_Server_Secret_Beta = "development";
        settings.Res_Server_URL_Beta = services.ResourceAddress();
        settings.RijndaelKey = "a key of thirty-two letters long";
        settings.RijndaelIV = "sixteen letters!";
        Start("phone");
    }
    ~ServerTest() override {
        End();
        Platform::Preferences::Open("");
        Platform::Files::SetFolders("/nowhere", "/nowhere");
        Platform::Http::PretendReachability(-1);
        std::filesystem::remove_all(folder);
    }

    // Starts the program anew on that device.
    void Start(const std::string& device) {
        End();
        std::filesystem::create_directories(folder / device);
        Platform::DeviceFacts::Get().id = device;
        Platform::Files::SetFolders(folder / device, folder / "shipped");
        Platform::Preferences::Open(folder / device / "preferences.json");
        Sdk::StorageManager::Instance().Init(folder / device);
        Sdk::APIManager::Instance();
    }
    void End() {
        root.DestroyChildren();
        Frame(0);
        Platform::Preferences::Flush();
        Platform::WaitForWorkers();
    }

    // Frames until then; false when it takes too long.
    template <class Condition>
    static bool Until(Condition condition, double frame = 0.02) {
        constexpr int MostFrames = 5000;
        for (int i = 0; i < MostFrames && !condition(); ++i) Frame(frame);
        return condition();
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("served-player-" + std::to_string(getpid()));
    Local::Services services;
    Platform::Lockstep lockstep;
};
