// Twenty video buttons on the screen, half of them over their daily limit. One iteration is a second of their checks
// and of the sweeps of their monitors. They may take 1,200 us, and must allocate nothing.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "GameOnBoard.h"
#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdLogicManager.h"
#include "ads/rules/AdSubSystem.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/LoggedErrors.h"
#include "platform/net/Http.h"
#include "platform/widgets/Button.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void AdButtonsForSixtyFrames(benchmark::State& state) {
    GameOnBoard game(GameOnBoard::Network::LocalServers);
    for (const char* line : {"option level 10", "until can-watch R_BALLOON = true", "run 2"}) game.Do(line);
    while (Http::Pending() > 0) game.Do("run 0.1");  // The count includes what the threads of a request allocate.
    auto& ads = AdSubSystem::Instance();
    std::vector<UIAdRewardButton*> buttons;
    for (size_t i = 0; i < 20; ++i) {
        Node& node = *Node::Create("Watch", UIRoot::Instance().mUIRoot);
        node.Attach<Button>();
        const std::string& placement = AdConfigHandle::Instance().GetRvAds().at(i)->PlaceId;
        while (i % 2 == 1 && ads.GetRvLeftCount(placement) > 0) ads.ADPlayRecord(placement);
        buttons.push_back(
            UIAdRewardButton::Create(node, {.placement = placement, .style = UIAdRewardButton::ButtonStyle::Normal}));
    }
    auto runOneSecond = [&buttons] {
        for (int sweep = 0; sweep < 10; ++sweep) {
            Clock::BeginFrame(0.101);  // just long enough for every monitor to look
            AdLogicManager::Instance().SweepMonitors();
        }
        for (UIAdRewardButton* button : buttons) button->OnCheck();
    };
    runOneSecond();
    Log::TakeErrors();  // The game expects no more than 15 buttons at once, and says so.

    int64_t allocated = 0;
    for (auto _ : state) {
        const int64_t before = AllocationCount();
        runOneSecond();
        allocated += AllocationCount() - before;
    }
    state.counters["allocations"] = static_cast<double>(allocated);
    state.counters["exposures"] = AdLogicManager::Instance().ValidShouleTotalCnt;
}
BENCHMARK(AdButtonsForSixtyFrames)->Unit(benchmark::kMicrosecond)->Iterations(1000);

}
