// Teaches the simple player Ferry Regatta: it joins every race that is offered, watches the boats, and looks after the
// prize that waits for it.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/regatta/UICityExpressMainController.h"
#include "framework/Feature.h"
#include "platform/input/Input.h"
#include "ui/windows/UIManager.h"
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
    if (!UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupCityExpressStart)) return false;
    player.Wait(SimplePlayer::Patience);  // while it opens, nothing can be tapped
    if (!player.CanPress(UINameConst::UIPopupCityExpressStart, "Root/Button")) return false;
    player.Press("joined a regatta", UINameConst::UIPopupCityExpressStart, "Root/Button", {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool WatchBoats(SimplePlayer& player) {
    const auto* course = UIManager::Opened<UICityExpressMainController>();
    if (!course || !(course->IsBusy() || CityExpressModel::Instance().IsPrizeWaiting())) return false;
    if (UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICityExpressReward)) return false;
    player.Wait(1);
    return true;
}

bool OpenRegattaBox(SimplePlayer& player) {
    if (!UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICityExpressOpenBox)) return false;
    player.Wait(1);
    Input::FeedBack();
    player.Wait(SimplePlayer::Patience);
    return true;
}

bool FetchPrize(SimplePlayer& player) {
    const std::string icon = "Root/TaskList/Viewport/Content/Dc_GameCityExpress";
    if (!CityExpressModel::Instance().IsPrizeWaiting() || !player.CanPress(UINameConst::MergeMain, icon)) return false;
    player.Press("went to the pier", UINameConst::MergeMain, icon, {});
    player.Wait(SimplePlayer::Patience);
    return true;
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
