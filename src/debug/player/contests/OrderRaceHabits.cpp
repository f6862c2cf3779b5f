// Teaches the simple player Stepping Stones: it joins every round that is offered, and watches each hop.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/racing/order/OrderRacingConfigManager.h"
#include "events/racing/order/OrderRacingModel.h"
#include "events/racing/order/UIOrderRacingMainController.h"
#include "framework/Feature.h"

namespace Game {

namespace {

ResList ShareOfOrderRace() {
    const OrderRacingModel& race = OrderRacingModel::Instance();
    if (race.CanJoin() || !race.CurRacing()) return {};
    return {race.CurRacing()->ShareWith(static_cast<int>(race.Storage().completeList.Count()))};
}

bool JoinOrderRace(SimplePlayer& player) {
    return player.TakeUp("joined a round", UINameConst::UIOrderRacingStart);
}

}

void AddOrderRaceHabits(Feature& feature) {
    feature.Add(PossiblePrize{ShareOfOrderRace});
    feature.Add(PlayerDuty{"order races joined", JoinOrderRace});
    feature.Add(PlayerDuty{"hops watched", WatchWindow<UIOrderRacingMainController>});
}

}
