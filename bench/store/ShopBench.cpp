// Opens the real shop: the call, the frame that fills its shelves and the next one, without pixels. "first_ms" is the
// first opening of a run, which also reads the views and draws the day's flash sale.
#include <benchmark/benchmark.h>

#include <ctime>

#include "GameOnBoard.h"
#include "store/window/UIStoreController.h"

namespace Game {

void ShopOpens(benchmark::State& state) {
    GameOnBoard game;
    game.Do("option level 20");
    game.Do("run 1");
    auto open = [] {
        UIStoreController::OpenUI("", ShowArea::Flash);
        App::Frame(1.0 / 60);
        App::Frame(1.0 / 60);
    };
    std::clock_t before = std::clock();
    open();
    state.counters["first_ms"] = 1000.0 * static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC;
    for (auto _ : state) {
        state.PauseTiming();
        UIManager::Close<UIStoreController>();
        App::Frame(1.0 / 60);
        state.ResumeTiming();
        open();
    }
}
BENCHMARK(ShopOpens)->Unit(benchmark::kMillisecond)->Iterations(200);

}
