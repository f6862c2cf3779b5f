// Twenty video buttons on the screen, half of them over their daily limit. One iteration is a second of their checks
// and of the sweeps of their monitors. They may take 1,200 us, and must add no allocation.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "RunningGame.h"
#include "ads/buttons/UIAdRewardButton.h"
#include "ads/groups/AdConfigHandle.h"
#include "ads/groups/AdTables.h"
#include "ads/rules/AdLogicManager.h"
#include "ads/rules/AdSubSystem.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

// Runs the timers alone, so the buttons are called as in the game. Returns the allocations.
int64_t RunTimersForOneSecond() {
    const int64_t before = AllocationCount();
    for (int frame = 0; frame < 60; ++frame) {
        Clock::BeginFrame(1.0 / 60);
        StepTimers();
    }
    return AllocationCount() - before;
}

}

// The argument is the number of buttons; the run without any shows what the game's other timers take.
void AdButtonsForSixtyFrames(benchmark::State& state) {
    RunningGame game(RunningGame::Network::LocalServers);
    game.Play({"option board", "option level 10", "until can-watch R_BALLOON = true", "run 2"});
    auto& ads = AdSubSystem::Instance();
    const auto& rows = AdConfigHandle::Instance().GetRvAds();
    for (int i = 0; i < state.range(0); ++i) {
        Node& node = *Node::Create("Watch", UIRoot::Instance().mUIRoot);
        node.Attach<Button>();
        const std::string& placement = rows.at(i)->PlaceId;
        while (i % 2 == 1 && ads.GetRvLeftCount(placement) > 0) ads.ADPlayRecord(placement);
        UIAdRewardButton::Create(node, {.placement = placement, .style = UIAdRewardButton::ButtonStyle::Normal});
    }
    for (int second = 0; second < 3; ++second) RunTimersForOneSecond();

    int64_t allocated = 0;
    for (auto _ : state) allocated += RunTimersForOneSecond();
    state.counters["allocations"] = static_cast<double>(allocated);
    state.counters["exposures"] = AdLogicManager::Instance().ValidShouleTotalCnt;
}
BENCHMARK(AdButtonsForSixtyFrames)->Arg(0)->Arg(20)->Unit(benchmark::kMicrosecond)->Iterations(200);

}
