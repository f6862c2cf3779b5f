// Teaches the simple player Ferry Regatta: it joins every race that is offered, watches the boats, and looks after the
// prize that waits for it.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/regatta/UICityExpressMainController.h"
#include "framework/Feature.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

ResList PrizeOfRegatta() {
    const CityExpressModel& race = CityExpressModel::Instance();
    if (!race.IsPrizeWaiting()) return {};
    ResList prize;
    for (const auto& [id, count] : race.CurRound()->unCollectRewards) prize.push_back({id, count});
    return prize;
}

bool JoinRegatta(SimplePlayer& player) {
    return player.TakeUp("joined a regatta", UINameConst::UIPopupCityExpressStart);
}

bool WatchBoats(SimplePlayer& player) {
    const auto* course = dynamic_cast<const UICityExpressMainController*>(SimplePlayer::FrontWindow());
    if (!course || !(course->IsBusy() || CityExpressModel::Instance().IsPrizeWaiting())) return false;
    player.Wait(1);
    return true;
}

bool OpenRegattaBox(SimplePlayer& player) {
    if (!player.IsInFront(UINameConst::UICityExpressOpenBox)) return false;
    player.SeeOut(UINameConst::UICityExpressOpenBox);
    return true;
}

bool FetchPrize(SimplePlayer& player) {
    return CityExpressModel::Instance().IsPrizeWaiting() && OpenEntry(player, "Dc_GameCityExpress");
}

}

void AddRegattaHabits(Feature& feature) {
    feature.Add(PossiblePrize{PrizeOfRegatta});
    feature.Add(PlayerDuty{"regattas joined", JoinRegatta});
    feature.Add(PlayerDuty{"boats watched", WatchBoats});
    feature.Add(PlayerDuty{"regatta boxes opened", OpenRegattaBox});
    feature.Add(PlayerHabit{"regatta prizes fetched", UINameConst::MergeMain, 60, FetchPrize});
}

}
