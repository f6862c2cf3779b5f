// The start of a returning player, with the local servers: the CPU time of the game's thread until the loading screen
// is drawn, and until home is. Frames follow each other at once, so prescribed waits cost only their frames.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "debug/DebugFeatures.h"
#include "debug/script/ScriptPlayer.h"
#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/App.h"
#include "platform/assets/Assets.h"
#include "platform/audio/Audio.h"
#include "platform/core/Clock.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Screen.h"
#include "program/StartGame.h"

namespace Game {

namespace {

void StartReturningPlayer(benchmark::State& state, const char* goal) {
    const std::string folder = std::filesystem::temp_directory_path() / ("start-bench-" + std::to_string(getpid()));
    Singletons::EndRun();
    std::filesystem::create_directories(folder);
    Files::SetFolders(folder);
    Preferences::Open(Files::Join(folder, "preferences.json"));
    Clock::UseManual(1'767'261'600'000);
    Screen::SetSize(768, 1366);
    Audio::Begin(/*withDevice=*/false);

    auto start = [](const char* command) {
        AddDebugFeatures();
        StartGame();
        ScriptPlayer().Do(command);
    };
    auto end = [] {
        EndGame();
        App::Begin();
        Assets::SetFolders({});  // the next start reads every file again
    };
    start("option board");
    end();
    for (auto _ : state) {
        start(goal);
        state.PauseTiming();
        end();
        state.ResumeTiming();
    }
    Preferences::Open("");
    std::filesystem::remove_all(folder);
}

}

BENCHMARK_CAPTURE(StartReturningPlayer, LoadingScreen, "until loading >= 0")
    ->Iterations(3)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(StartReturningPlayer, Home, "until state Home 120")->Iterations(3)->Unit(benchmark::kMillisecond);

}
