// The real game pans over the whole lane at the farthest zoom. Arguments: mended places, and screen width in pixels.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "debug/DebugFeatures.h"
#include "debug/script/ScriptPlayer.h"
#include "debug/servers/LocalServers.h"
#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "platform/App.h"
#include "platform/audio/Audio.h"
#include "platform/core/Clock.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/scene/Screen.h"
#include "program/StartGame.h"

namespace Game {

namespace {

// Runs the game, with the world shown, for as long as it lives.
class WorldRun {
public:
    explicit WorldRun(const benchmark::State& state) {
        Singletons::EndRun();
        std::filesystem::create_directories(folder);
        Files::SetFolders(folder);
        Preferences::Open(Files::Join(folder, "preferences.json"));
        Clock::UseManual(1'767'261'600'000);
        Screen::SetSize(int(state.range(1)), int(state.range(1) * 1366 / 768));
        Audio::Begin(/*withDevice=*/false);
        LocalServers::Instance().Disable();
        AddDebugFeatures();
        StartGame();
        ScriptPlayer player;
        player.WaitForLoading();
        player.Do("option world-mend " + std::to_string(state.range(0)));
        player.Do("run 1");
    }
    ~WorldRun() {
        EndGame();
        App::Begin();
        Preferences::Open("");
        std::filesystem::remove_all(folder);
    }

    // Sends the camera on to the next corner of the world whenever it has arrived.
    void Steer() {
        constexpr Vec2 Corners[] = {{0, 0}, {32, 44}, {0, 44}, {32, 0}};
        constexpr float FarthestScale = 10 / 7.f, SecondsPerCrossing = 5;
        PinchMapComponent& map = *DecoWorldGraphic::Of(*DecoManager::Instance().CurrentWorld()).PinchMap();
        if (!map.IsFocusing()) map.FocusPosition(Corners[++crossings % 4], FarthestScale, SecondsPerCrossing);
        WaitForWorkers();
    }

    int crossings = 0;

private:
    const std::string folder = std::filesystem::temp_directory_path() / ("world-bench-" + std::to_string(getpid()));
};

double ResidentMegabytes() {
    long total = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> total >> resident;
    return double(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

double ThreadMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

}

// Twelve crossings without pixels. The memory is read after the fourth and after the last, at the same corner.
void WorldPan(benchmark::State& state) {
    WorldRun run(state);
    double worst = 0, calls = 0, earlyMemory = 0;
    for (auto _ : state) {
        run.Steer();
        double begin = ThreadMilliseconds();
        App::Frame(1. / 60);
        double spent = ThreadMilliseconds() - begin;
        state.SetIterationTime(spent / 1e3);
        worst = std::max(worst, spent);
        calls = std::max(calls, double(App::LastFrame().Calls().size()));
        if (run.crossings == 5 && earlyMemory == 0) earlyMemory = ResidentMegabytes();
    }
    state.counters["worst_ms"] = worst;
    state.counters["draw_calls"] = calls;
    state.counters["early_MB"] = earlyMemory;
    state.counters["late_MB"] = ResidentMegabytes();
}
BENCHMARK(WorldPan)
    ->Args({0, 768})
    ->Args({50, 768})
    ->Args({50, 1080})
    ->Iterations(12 * 301)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// Every tenth frame of two crossings. The CPU column adds up all threads.
void WorldPaint(benchmark::State& state) {
    WorldRun run(state);
    SoftwareScreen screen(Screen::Width(), Screen::Height());
    for (auto _ : state) {
        state.PauseTiming();
        for (int frame = 0; frame < 10; ++frame) run.Steer(), App::Frame(1. / 60);
        state.ResumeTiming();
        screen.Draw(App::LastFrame());
    }
}
BENCHMARK(WorldPaint)
    ->Args({0, 768})
    ->Args({50, 768})
    ->Iterations(60)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}
