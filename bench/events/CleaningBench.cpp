// One frame's stroke of the widest brush over the sink's grime, with the large pictures. It may take 1 ms. The argument
// is how far the finger moves in that frame, along both axes; 100 is a very quick swipe.
#include <benchmark/benchmark.h>

#include <optional>

#include "GameOnBoard.h"
#include "events/minigames/cleaning_game/DirtMask.h"
#include "platform/assets/Assets.h"

namespace Game {

namespace {

void CleaningStroke(benchmark::State& state) {
    constexpr int brush = 100;
    GameOnBoard game;
    Screen::SetSize(1080, 2160);
    SpritePtr grime = Assets::FindSprite("FlushRoomAtlas/sink-grime");
    const int way = static_cast<int>(state.range(0));
    std::optional<DirtMask> mask;
    for (auto _ : state) {
        state.PauseTiming();
        mask.emplace(*grime);
        mask->DrawEllipse(300 - way, 340 - way, 300, 340, brush);  // the frame before
        state.ResumeTiming();
        mask->DrawEllipse(300, 340, 300 + way, 340 + way, brush);
    }
}
BENCHMARK(CleaningStroke)->Arg(20)->Arg(100)->Iterations(100)->Unit(benchmark::kMillisecond);

}

}
