// Teaches the simple player The Sweet Machine: it turns the handle for each heart that it has.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/sweet_machine/CandyModel.h"
#include "events/errands/sweet_machine/UIPopupCandyMainController.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

CandyModel& Machine() {
    return CandyModel::Instance();
}

bool GoToMachine(SimplePlayer& player) {
    return Machine().CanTurn() && OpenEntry(player, "Dc_GameCandy");
}

// Each card may be filled by the three sweets that fall out.
bool TurnHandle(SimplePlayer& player) {
    if (!Machine().CanTurn() || !player.CanPress(UINameConst::UIPopupCandyMain, "Root/Button")) return false;
    const auto* window = UIManager::Opened<UIPopupCandyMainController>();
    if (!window || window->IsBusy()) return false;
    Booking cards;
    for (int sweet = UserData::Candy1; sweet <= UserData::Candy4; ++sweet)
        if (Machine().GetCardReward(sweet) > 0)
            cards.perhaps.push_back(CountRewards({{Machine().GetTotalCardRewardId(sweet), 1}}));
    player.Press("turned the handle", UINameConst::UIPopupCandyMain, "Root/Button", cards);
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool SendSweets(SimplePlayer& player) {
    if (!player.CanPress(UINameConst::UICandyOpenBox, "Root/ButtonClose")) return false;
    player.Press("sent the sweets to their cards", UINameConst::UICandyOpenBox, "Root/ButtonClose", {});
    player.Wait(1);
    return true;
}

}

void AddSweetMachineHabits(Feature& feature) {
    feature.Add(PlayerHabit{"machines visited", UINameConst::MergeMain, 20, GoToMachine});
    feature.Add(PlayerDuty{"handles turned", TurnHandle});
    feature.Add(PlayerDuty{"sweets sent", SendSweets});
    feature.Add(PlayerDuty{"machines watched", WatchWindow<UIPopupCandyMainController>});
}

}
