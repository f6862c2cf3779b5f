// What a merge costs the features that listen to it in the next frame step, without seasons and with all five, whose
// tasks count whatever the player does.
#include <benchmark/benchmark.h>

#include <chrono>

#include "GameOnBoard.h"
#include "common/events/EventDispatcher.h"
#include "events/kit/EventTrial.h"
#include "events/passes/BattlePassModel.h"
#include "framework/Registry.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Merging.h"

namespace Game {

namespace {

enum class Seasons { None, AllFive };

void SeasonsHearAMerge(benchmark::State& state, Seasons seasons) {
    constexpr int leaf = 11001, first = 30, second = 31;
    GameOnBoard game;
    game.Do("option level 20");
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (seasons == Seasons::AllFive && dynamic_cast<BattlePassModel*>(event.model))
            EventTrials::StartAndJoin(*event.model);
    game.Do("run 3");
    MergeManager& merge = MergeManager::Instance();
    for (auto _ : state) {
        for (int cell : {first, second})
            merge.SetNewBoardItem(cell, leaf, MergeItemStatus::open, RefreshItemSource::rewards, MergeBoardEnum::Main);
        App::Frame(1.0 / 60);
        Merged merged;
        if (BoardRules::DropOnSame(MergeBoardEnum::Main, first, second, merged) != Drop::Merged)
            return state.SkipWithError("nothing was merged");
        const auto start = std::chrono::steady_clock::now();
        EventDispatcher::Instance().OnFrame();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        App::Frame(1.0 / 60);
    }
}
BENCHMARK_CAPTURE(SeasonsHearAMerge, None, Seasons::None)
    ->Iterations(1000)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(SeasonsHearAMerge, AllFive, Seasons::AllFive)
    ->Iterations(1000)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);

}

}
