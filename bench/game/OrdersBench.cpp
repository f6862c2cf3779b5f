// The real merge screen with twelve order cards: a frame without pixels, and the refresh that runs every second.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "Allocations.h"
#include "debug/DebugFeatures.h"
#include "debug/script/ScriptPlayer.h"
#include "debug/servers/LocalServers.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/orders/strip/OrderStripWidgets.h"
#include "platform/audio/Audio.h"
#include "platform/core/Clock.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Screen.h"
#include "program/StartGame.h"

namespace Game {

namespace {

class ScreenWithTwelveCards {
public:
    ScreenWithTwelveCards() {
        App::Begin();
        Singletons::EndRun();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Files::SetFolders(folder);
        Preferences::Open(Files::Join(folder, "preferences.json"));
        Clock::UseManual(1'767'261'600'000);
        Screen::SetSize(768, 1366);
        Audio::Begin(/*withDevice=*/false);
        LocalServers::Instance().Disable();
        AddDebugFeatures();
        StartGame();
        ScriptPlayer player;
        player.WaitForLoading();
        for (const char* line : {"option board", "option level 45", "option ready-order 11005", "run 1"})
            player.Do(line);
        while (BaseOrderController::Instance()->OrderAreas().size() < 12) {
            player.Do("option order 11007");
            player.Do("run 1");
        }
    }
    ~ScreenWithTwelveCards() {
        EndGame();
        App::Begin();
        Preferences::Open("");
        std::filesystem::remove_all(folder);
    }

private:
    const std::string folder = std::filesystem::temp_directory_path() / "orders-bench";
};

}

void OrdersFrameWithTwelveCards(benchmark::State& state) {
    ScreenWithTwelveCards screen;
    for (auto _ : state) App::Frame(1.0 / 60);
    state.counters["cards"] = static_cast<double>(BaseOrderController::Instance()->OrderAreas().size());
}
BENCHMARK(OrdersFrameWithTwelveCards)->Unit(benchmark::kMicrosecond)->Iterations(6000);

void OrdersRefreshOfEachSecond(benchmark::State& state) {
    ScreenWithTwelveCards screen;
    BaseOrderController& strip = *BaseOrderController::Instance();
    auto& widgets = strip.Child<OrderStripWidgets>("");
    int64_t allocated = 0;
    for (auto _ : state) {
        int64_t before = AllocationCount();
        widgets.Refresh();
        for (BaseOrderArea* card : strip.OrderAreas()) card->RefreshRepeating();
        allocated += AllocationCount() - before;
    }
    state.counters["allocations"] = static_cast<double>(allocated);
}
BENCHMARK(OrdersRefreshOfEachSecond)->Unit(benchmark::kMicrosecond)->Iterations(6000);

}
