#pragma once
#include <filesystem>
#include <optional>

#include "debug/DebugFeatures.h"
#include "debug/script/ScriptPlayer.h"
#include "debug/servers/LocalServers.h"
#include "platform/App.h"
#include "platform/audio/Audio.h"
#include "platform/core/Clock.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Screen.h"
#include "program/StartGame.h"

namespace Game {

// Runs the real game on its board for as long as it lives.
class GameOnBoard {
public:
    enum class Network { None, LocalServers };

    explicit GameOnBoard(Network network = Network::None) {
        App::Begin();
        Singletons::EndRun();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Files::SetFolders(folder);
        Preferences::Open(Files::Join(folder, "preferences.json"));
        Clock::UseManual(1'767'261'600'000);
        Screen::SetSize(768, 1366);
        Audio::Begin(/*withDevice=*/false);
        if (network == Network::None) LocalServers::Instance().Disable();
        AddDebugFeatures();
        StartGame();
        player.emplace().WaitForLoading();
        Do("option board");
    }
    ~GameOnBoard() {
        player.reset();
        EndGame();
        App::Begin();
        Preferences::Open("");
        std::filesystem::remove_all(folder);
    }

    void Do(const char* line) { player->Do(line); }  // a line of a play script

private:
    std::optional<ScriptPlayer> player;
    const std::string folder = std::filesystem::temp_directory_path() / "board-bench";
};

}
