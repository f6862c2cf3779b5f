// Joins Lantern Dash to the game.
#include <string>

#include "events/kit/EventSetup.h"
#include "events/racing/coin/CoinRacePopups.h"
#include "events/racing/coin/CoinRaceRacingConfigManager.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/coin/Game_CoinRaceRacing.h"
#include "events/racing/coin/UICoinRaceRacingMainController.h"
#include "events/racing/rounds/RaceOptions.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "framework/DebugPanel.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

CoinRaceRacingModel& Dash() {
    return CoinRaceRacingModel::Instance();
}

// Joins the next race if none is under way, and reports all the coins that are missing.
ResList WinNextDash() {
    Dash().TakeResult();
    Dash().JoinOrInitRacing();
    if (!Dash().IsJoinRacing()) return {};
    ResList prize = Dash().PrizeInReach();
    Progress coins = Dash().ToTarget();
    UserData::Instance().coinsEarned.Raise(UserData::Coin, coins.need - coins.have);
    return prize;
}

void AddCoinRaceWindows(Feature& feature, EventSetup& event) {
    event.Window<UICoinRaceRacingMainController>(UINameConst::UICoinRaceRacingMain);
    event.Window<UIPopupCoinRaceRacingStartController>(UINameConst::UICoinRaceRacingStart);
    event.Window<EventNotice>(UINameConst::UICoinRaceRacingFail);
    event.Window<UIPopupCoinRaceRacingEndController>(UINameConst::UICoinRaceRacingEnd);
    event.Window<RacePrizeBox>(UINameConst::UICoinRaceRacingOpenBox,
                               [] { return PrizeBoxArgs{.rewards = Dash().CurRacing()->PrizeOf(0), .look = 1}; });
    Dash().LeaderBoard().AddWindow(feature);
}

void AddCoinRaceEntries(EventSetup& event) {
    EventEntry icon{.key = "Dc_HomeCoinRaceRacing",
                    .view = "Prefabs/Activity/CoinraceRacing/DynamicHome_CoinraceRacing",
                    .open = [] { Dash().TryOpenMain(); },
                    .isShown = [] { return Dash().ShowEntrance(); },
                    .redDot = [] { return Dash().ShowRedPoint(); }};
    event.Entry<SpeedRaceHomeIcon>(icon);
    icon.key = "Dc_GameCoinRaceRacing";
    icon.view = "Prefabs/Activity/CoinraceRacing/DynamicGame_CoinraceRacing";
    icon.progress = [] { return Dash().ToTarget(); };
    event.Entry<Game_CoinRaceRacing>(icon);
}

JsonValue DescribeCoinRace(const std::string& what) {
    if (what == "round") return Dash().Storage().runRounds.Get();
    if (what == "score") return Dash().ToTarget().have;
    if (what == "target") return Dash().ToTarget().need;
    if (what == "rank") return Dash().Race().MyRank() + 1;
    if (what == "state")
        return std::string(Dash().IsAllDone()      ? "done"
                           : Dash().IsJoinRacing() ? "running"
                           : Dash().CanJoin()      ? "between"
                                                   : "over");
    throw ScriptFailure("ask for round, score, target, rank or state");
}

}

void AddCoinRace(Feature& feature) {
    EventSetup event(
        feature, Dash(),
        {.join = [] { Dash().JoinOrInitRacing(); }, .earn = WinNextDash, .claim = [] { Dash().TakeResult(); }});
    AddCoinRaceWindows(feature, event);
    AddCoinRaceEntries(event);
    event.PopUp("CoinRaceRacingModel.CanShowJoinRacing", [] { return Dash().CanShowJoinRacing(); });
    event.EndPopUp("CoinRaceRacingModel.TimeCheckRacingEnding", [] { return Dash().TimeCheckRacingEnding(); });
    event.RanksPopUp("CoinRaceLeaderBoardModel.CanShowUnCollectRewardsUI",
                     [] { return Dash().LeaderBoard().CanShowUnCollectRewardsUI(); });
    UserData::Instance().coinsEarned.Add(UserData::CounterOrder::Other,
                                         [](int /*coinOrStar*/, int count) { Dash().AddScore(count); });

    constexpr const char* category = "金币竞速";
    AddRaceOptions(feature, event, Dash(),
                   {.category = category,
                    .reset = "ResetCoinRaceRacing",
                    .resetLabel = "重置",
                    .resetGuide = "ResetCoinRaceRacingGuide",
                    .resetGuideLabel = "重置引导",
                    .score = "CoinRaceRacingScore",
                    .addScore = "SetCoinRaceRacingScore",
                    .robotIndex = "CoinRaceRobotScoreIndex",
                    .robotScore = "CoinRaceRobotScore",
                    .setRobot = "SetCoinRaceRacingRobotScore",
                    .endTime = "SetCoinRaceRacingEndTime"},
                   {2801, 2802, 2803, 2804, 2805},
                   {.reset = [] { Dash().DebugReset(); },
                    .addScore = [](int score) { Dash().AddScore(score); },
                    .setRobotScore = [](int index, int score) { Dash().SetRobotScore(index, score); }});
    feature.Option({"ResetCoinRaceRacing1", category, "重置弹窗CD"},
                   DebugPanel::HideThen([] { Dash().DebugReset1(); }));
    feature.ScriptKey("coin-race", DescribeCoinRace);
}

}
