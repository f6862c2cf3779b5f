// Joins Ferry Regatta to the game.
#include "events/kit/EventSetup.h"
#include "events/kit/EventTrial.h"
#include "events/racing/regatta/CityExpressConfigManager.h"
#include "events/racing/regatta/CityExpressIcons.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/regatta/CityExpressPopups.h"
#include "events/racing/regatta/UICityExpressMainController.h"
#include "framework/DebugPanel.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Durations.h"

namespace Game {

namespace {

CityExpressModel& Race() {
    return CityExpressModel::Instance();
}

void JoinNextRace() {
    Race().CollectRound();
    Race().CreateRound();
    Race().StartRound();
}

// Reports as many coins as the player needs to arrive.
ResList WinNextRace() {
    JoinNextRace();
    if (!Race().IsRacing()) return {};
    const StorageCityExpressRound& round = *Race().CurRound();
    UserData::Instance().coinsEarned.Raise(UserData::Coin, round.maxScore - round.score);
    return Config::CityExpressConfigManager::Instance().GetRewardsByRank(round.roundConfigId, round.rank);
}

JsonValue DescribeRegatta(const std::string& what) {
    if (what == "round") return Race().Storage().currencyRoundIndex.Get();
    if (what == "score") return Race().GetStar();
    if (what == "rank") return Race().MyRank();
    if (what == "finished") return static_cast<int>(Race().FinishedRanks().size());
    if (what == "state") return std::string(Race().IsAllDone() ? "done" : Race().IsRacing() ? "running" : "waiting");
    throw ScriptFailure("ask for round, score, rank, finished or state");
}

void AddRegattaWindows(EventSetup& event) {
    event.Window<UICityExpressMainController>(UINameConst::UICityExpressMain);
    event.Window<EventNotice>(UINameConst::UIPopupCityExpressPreview);
    event.Window<UIPopupCityExpressStartController>(UINameConst::UIPopupCityExpressStart);
    event.Window<UICityExpressRewardController>(UINameConst::UICityExpressReward);
    event.Window<UICityExpressOpenBoxController>(UINameConst::UICityExpressOpenBox, [] {
        return PrizeBoxArgs{.rewards = Config::CityExpressConfigManager::Instance().GetRewardsByRank(4, 1), .look = 1};
    });
    event.Window<UIPopupCityExpressEndController>(UINameConst::UIPopupCityExpressEnd,
                                                  {.ranks = {1, 2, 3, 4, 1, 2, 3, 1, 5, 2, 1, 3}, .week = {}});
}

void AddRegattaOptions(Feature& feature) {
    constexpr const char* category = "城市速递";
    feature.Option({"ResetCityExpress", category, "重置"}, DebugPanel::HideThen([] {
                       Race().DebugReset();
                       EventTrials::ForgetGuideSteps({410, 411, 412, 413, 414});
                   }));
    feature.Option(
        {"SetCityExpressStarCount", category, "设置星星数量"}, [](int count) { Race().SetStar(count); },
        [] { return Race().GetStar(); });
    feature.Option(
        {"SetCityExpressCurWorldEndTime", category, "设置结束时间"},
        [](int seconds) { Race().SetTempEndTime(seconds); },
        [] { return static_cast<int>(Race().GetActivityLeftTime() / SecondMs); });
    feature.Option(
        {"SetCityExpressCurWorldPreheatTime", category, "设置开始时间"},
        [](int seconds) { Race().SetPreviewLeft(seconds); },
        [] { return static_cast<int>(Race().Phase() == EventPhase::Preview ? Race().PhaseTimeLeft() / SecondMs : 0); });
    feature.ScriptKey("regatta", DescribeRegatta);
}

}

void AddRegatta(Feature& feature) {
    EventSetup event(feature, Race(),
                     {.join = JoinNextRace, .earn = WinNextRace, .claim = [] { Race().CollectRound(); }});
    AddRegattaWindows(event);
    event.EndPopUp("CityExpressModel.CanShowUnCollectRewardsUI", [] { return Race().CanShowUnCollectRewardsUI(); });
    event.PopUp("CityExpressModel.CanShowPreheatPopupEachDay", [] { return Race().CanShowPreheatPopupEachDay(); });
    event.PopUp("CityExpressModel.CanAutoShowStartPopup", [] { return Race().CanAutoShowStartPopup(); });
    event.Entry<Home_CityExpress>({.key = "Dc_HomeCityExpress",
                                   .view = "Prefabs/Activity/CityExpress/DynamicHome_CityExpress",
                                   .open = [] { Race().TryOpenMain(); },
                                   .isShown = [] { return Race().ShowEntrance(); }});
    event.Entry<Game_CityExpress>({.key = "Dc_GameCityExpress",
                                   .view = "Prefabs/Activity/CityExpress/DynamicGame_CityExpress",
                                   .open = [] { Race().TryOpenMain(); },
                                   .isShown = [] { return Race().ShowEntrance() && Race().IsRacing(); },
                                   .progress = [] { return Race().ToTarget(); }});
    UserData::Instance().coinsEarned.Add(UserData::CounterOrder::Other,
                                         [](int /*id*/, int count) { Race().AddStar(count); });
    AddRegattaOptions(feature);
}

}
