// Opening a room from its files, with the large pictures, until the frame that shows it. It may take 0.3 s.
#include <benchmark/benchmark.h>

#include <string>

#include "GameOnBoard.h"

namespace Game {

namespace {

void OpenRoom(benchmark::State& state) {
    GameOnBoard game;
    Screen::SetSize(1080, 2160);
    for (const char* line : {"option rooms", "run 1", "option home"}) game.Do(line);
    const std::string enter = "option room " + std::to_string(state.range(0));
    for (const char* line : {enter.c_str(), "option room-furnish 0", "run 3"}) game.Do(line);
    for (auto _ : state) {
        state.PauseTiming();
        for (const char* line : {"option room 803", "run 0.1"}) game.Do(line);
        state.ResumeTiming();
        for (const char* line : {enter.c_str(), "run 0.02"}) game.Do(line);
    }
}
BENCHMARK(OpenRoom)->Arg(801)->Arg(802)->Iterations(5)->Unit(benchmark::kMillisecond);

}

}
