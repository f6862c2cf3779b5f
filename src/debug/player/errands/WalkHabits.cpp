// Teaches the simple player The Wishing Walk: when a gate is open, it opens the walk and takes what lies behind it.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "framework/Feature.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

StarJourneyModel& Walk() {
    return StarJourneyModel::Instance();
}

// The end of the run pays it too.
ResList OpenGate() {
    ResList prize;
    for (int item : Walk().StarJourney().rewardId) prize.push_back({item, 1});
    return Walk().CanShowGetReward() ? prize : ResList();
}

bool VisitGate(SimplePlayer& player) {
    return Walk().CanShowGetReward() && OpenEntry(player, "Dc_GameStarJourney");
}

bool PassGate(SimplePlayer& player) {
    constexpr const char* button = "Root/CollectButton";
    if (!player.CanPress(UINameConst::UIPopupStarJourney, button)) return false;
    player.Press("passed a gate", UINameConst::UIPopupStarJourney, button, {.change = CountRewards(OpenGate())});
    player.Wait(2);
    return true;
}

}

void AddWalkHabits(Feature& feature) {
    feature.Add(UrgentOrder{[](const StorageOrderItem& order) { return Walk().StarsOf(order) > 0; }});
    feature.Add(PossiblePrize{OpenGate});
    feature.Add(PlayerHabit{"gates visited", UINameConst::MergeMain, 200, VisitGate});
    feature.Add(PlayerDuty{"gates passed", PassGate});
}

}
