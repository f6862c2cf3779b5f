// Joins Goose Chase to the game.
#include "events/kit/EventSetup.h"
#include "events/racing/solo/SoloRacingConfigManager.h"
#include "events/racing/solo/SoloRacingIcons.h"
#include "events/racing/solo/SoloRacingModel.h"
#include "events/racing/solo/SoloRacingPopups.h"
#include "events/racing/solo/UISoloRacingMainController.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "game/merge/model/BoardHooks.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

SoloRacingModel& Chase() {
    return SoloRacingModel::Instance();
}

// Joins the next race if none is under way, and reports a tap that cost all the energy that is missing.
ResList WinNextRace() {
    Chase().TakeResult();
    Chase().JoinOrInitRacing();
    if (!Chase().IsJoinRacing()) return {};
    const SoloRacingModel::Row* race = Chase().CurRacing();
    EnergyTap tap{.board = MergeBoardEnum::Main, .energy = race->Collect - Chase().Me()->curScore};
    BoardHooks::Instance().energyTapped.RaiseRange(EnergyTapOrder::SoloRace, EnergyTapOrder::SoloRace, tap);
    return SoloRacingModel::RewardsOf(race);
}

void AddSoloRacingOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "1v1竞速";
    feature.Option({"ResetSoloRacing", category, "重置"}, DebugPanel::HideThen([] { Chase().DebugReset(); }));
    event.ResetGuideOption({"ResetSoloRacingGuide", category, "重置引导"}, {2901, 2902, 2903, 2904, 2905});
    auto score = AddNumberOption(feature, {"SoloRacingScore", category, "需要增加的分数"});
    feature.Option({"SetSoloRacingScore", category, "需要增加的分数"}, [score] { Chase().AddScoreDebug(*score); });
    feature.Option({"SetSoloRacingEndTime", category, "倒计时10秒"},
                   DebugPanel::HideThen([] { Chase().SetTempEndTime(10); }));
    auto robotScore = AddNumberOption(feature, {"SoloRobotScore", category, "需要设置的机器人分数"});
    feature.Option({"SetSoloRacingRobotScore", category, "设置机器人"},
                   [robotScore] { Chase().SetRobotScore(*robotScore); });

    feature.ScriptKey("solo-round", [] { return Chase().Storage().runRounds.Get(); });
    feature.ScriptKey("solo-score", [] { return Chase().Me() ? Chase().Me()->curScore.Get() : 0; });
}

}

void AddSoloRacing(Feature& feature) {
    EventSetup event(
        feature, Chase(),
        {.join = [] { Chase().JoinOrInitRacing(); }, .earn = WinNextRace, .claim = [] { Chase().TakeResult(); }});
    event.Window<UISoloRacingMainController>(UINameConst::UISoloRacingMain);
    event.Window<UIPopupSoloRacingStartController>(UINameConst::UISoloRacingStart);
    event.Window<UIPopupSoloRacingFailController>(UINameConst::UISoloRacingFail);
    event.Window<UIPopupSoloRacingEndController>(UINameConst::UISoloRacingEnd);
    event.PopUp("SoloRacingModel.CanShowJoinRacing", [] { return Chase().CanShowJoinRacing(); });
    event.EndPopUp("SoloRacingModel.TimeCheckRacingEnding", [] { return Chase().TimeCheckRacingEnding(); });
    event.EndPopUp("SoloRacingModel.CanShowEnd", [] { return Chase().CanShowEnd(); });

    EventEntry icon{.key = "Dc_HomeSoloRacing",
                    .view = "Prefabs/Activity/SoloRacing/DynamicHome_SoloRacing",
                    .open = [] { Chase().TryOpenMain(); },
                    .isShown = [] { return Chase().ShowEntrance(); },
                    .redDot = [] { return Chase().ShowRedPoint(); }};
    event.Entry<Home_SoloRacing>(icon);
    icon.key = "Dc_GameSoloRacing";
    icon.view = "Prefabs/Activity/SoloRacing/DynamicGame_SoloRacing";
    event.Entry<Game_SoloRacing>(icon);

    BoardHooks::Instance().energyTapped.Add(EnergyTapOrder::SoloRace,
                                            [](const EnergyTap& tap) { Chase().AddScore(tap.energy, tap.position); });
    AddSoloRacingOptions(feature, event);
}

}
