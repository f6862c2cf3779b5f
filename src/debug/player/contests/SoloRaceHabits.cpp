// Teaches the simple player the Goose Chase: it joins every race that is offered, and watches each result to its end.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/racing/solo/SoloRacingModel.h"
#include "framework/Feature.h"

namespace Game {

namespace {

ResList PrizeOfSoloRace() {
    const SoloRacingModel& chase = SoloRacingModel::Instance();
    return chase.CanJoin() ? ResList{} : SoloRacingModel::RewardsOf(chase.CurRacing());
}

bool JoinSoloRace(SimplePlayer& player) {
    return player.TakeUp("joined a race", UINameConst::UISoloRacingStart);
}

bool WatchSoloResult(SimplePlayer& player) {
    if (!SoloRacingModel::Instance().CanJoin() || !player.IsInFront(UINameConst::UISoloRacingMain)) return false;
    player.Wait(1);
    return true;
}

}

void AddSoloRaceHabits(Feature& feature) {
    feature.Add(PossiblePrize{PrizeOfSoloRace});
    feature.Add(PlayerDuty{"solo races joined", JoinSoloRace});
    feature.Add(PlayerDuty{"solo results watched", WatchSoloResult});
}

}
