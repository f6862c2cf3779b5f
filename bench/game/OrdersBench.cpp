// The real merge screen with twelve order cards: a frame without pixels, and the refresh that runs every second.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "GameOnBoard.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/orders/strip/OrderStripWidgets.h"

namespace Game {

namespace {

struct ScreenWithTwelveCards : GameOnBoard {
    ScreenWithTwelveCards() {
        for (const char* line : {"option level 45", "option ready-order 11005", "run 1"}) Do(line);
        while (BaseOrderController::Instance()->OrderAreas().size() < 12) {
            Do("option order 11007");
            Do("run 1");
        }
    }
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
