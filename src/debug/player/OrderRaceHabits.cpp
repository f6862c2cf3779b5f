// Teaches the simple player Stepping Stones: it joins every round that is offered, and watches each hop.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/racing/order/OrderRacingConfigManager.h"
#include "events/racing/order/OrderRacingModel.h"
#include "events/racing/order/UIOrderRacingMainController.h"
#include "framework/Feature.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

ResList ShareOfOrderRace() {
    const OrderRacingModel& race = OrderRacingModel::Instance();
    if (race.CanJoin() || !race.CurRacing()) return {};
    return {race.CurRacing()->ShareWith(static_cast<int>(race.Storage().completeList.Count()))};
}

bool JoinOrderRace(SimplePlayer& player) {
    if (!UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIOrderRacingStart)) return false;
    player.Wait(SimplePlayer::Patience);  // while it opens, nothing can be tapped
    if (!player.CanPress(UINameConst::UIOrderRacingStart, "Root/Button")) return false;
    player.Press("joined a round", UINameConst::UIOrderRacingStart, "Root/Button", {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool WatchHop(SimplePlayer& player) {
    const auto* pond = UIManager::Opened<UIOrderRacingMainController>();
    if (!pond || !pond->IsBusy()) return false;
    for (std::string_view result : {UINameConst::UIOrderRacingOpenBox, UINameConst::UIOrderRacingFail})
        if (UIManager::Instance().GetOpenedWindowByPath(result)) return false;
    player.Wait(1);
    return true;
}

}

void AddOrderRaceHabits(Feature& feature) {
    feature.Add(PossiblePrize{ShareOfOrderRace});
    feature.Add(PlayerDuty{"order races joined", JoinOrderRace});
    feature.Add(PlayerDuty{"hops watched", WatchHop});
}

}
