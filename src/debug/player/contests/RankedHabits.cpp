// Teaches the simple player the ranked events: it joins, watches the figure climb, and collects the rewards of leader
// boards.
#include <algorithm>
#include <string>
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "events/kit/EventTrial.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "events/ranked/RankedModel.h"
#include "events/ranked/RankedWindow.h"
#include "framework/Feature.h"
#include "framework/Registry.h"

namespace Game {

namespace {

std::vector<const RankedModel*> RunningRankedEvents() {
    std::vector<const RankedModel*> running;
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (const auto* ranked = dynamic_cast<const RankedModel*>(event.model); ranked && ranked->IsRunning())
            running.push_back(ranked);
    return running;
}

// Two may run at a time, and each pays by itself.
const RankedModel* RunningRankedEvent(size_t place) {
    const std::vector<const RankedModel*> running = RunningRankedEvents();
    return place < running.size() ? running[place] : nullptr;
}

// Any merge or order may reach the next level, and a great order the two after it. They are paid at once if the event's
// icon is on the board.
template <size_t place, int ahead>
ResList PrizeOfLevel() {
    const RankedModel* event = RunningRankedEvent(place);
    if (!event) return {};
    const RewardTrack levels = event->Levels();
    const auto next = static_cast<size_t>(levels.Reached(event->Storage().totalScore) + ahead);
    return next < levels.Steps().size() ? levels.Steps()[next].rewards : ResList();
}

// The main window pays the levels that have waited for it.
template <size_t place>
ResList PrizeOfWaitingLevels() {
    ResList prize;
    if (const RankedModel* event = RunningRankedEvent(place))
        for (const auto& [id, count] : event->Storage().unCollectRewards) prize.push_back({id, count});
    return prize;
}

template <size_t place>
void AddPrizes(Feature& feature) {
    feature.Add(PossiblePrize{PrizeOfLevel<place, 0>});
    feature.Add(PossiblePrize{PrizeOfLevel<place, 1>});
    feature.Add(PossiblePrize{PrizeOfLevel<place, 2>});
    feature.Add(PossiblePrize{PrizeOfWaitingLevels<place>});
}

bool BeginToClimb(SimplePlayer& player) {
    return std::ranges::any_of(RunningRankedEvents(), [&](const RankedModel* event) {
        return player.TakeUp("began to climb", event->Edition().windows.start);
    });
}

bool CollectRankReward(SimplePlayer& player) {
    const std::string button = "Root/ReceiveButton";
    const auto* window = dynamic_cast<UICommonLeaderBoardMainController*>(SimplePlayer::FrontWindow());
    if (!window) return false;
    const std::string path = window->WindowName();
    const LeaderBoardRecord board = window->StorageWeek();
    player.Wait(SimplePlayer::Patience);
    if (!board || !player.CanPress(path, button)) return false;
    const ResList rewards = CommonLeaderBoardUtils::SortController(board).Me().Rewards();
    player.Do("collected the reward of a rank", {.change = CountRewards(rewards)}, [&] {
        player.hands.press(ScriptWorld::Middle(ScriptWorld::FindNode(path, button)));
        player.Wait(1);  // for the server
    });
    if (!board->isFinish) player.Fail("the leader board is not finished");
    return true;
}

}

void AddRankedHabits(Feature& feature) {
    AddPrizes<0>(feature);
    AddPrizes<1>(feature);
    feature.Add(PlayerDuty{"climbs begun", BeginToClimb});
    feature.Add(PlayerDuty{"climbs watched", WatchWindow<RankedWindow>});
    feature.Add(PlayerDuty{"rank rewards collected", CollectRankReward});
}

}
