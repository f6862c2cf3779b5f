// Joins Hay Bale Climb to the game.
#include "events/kit/EventSetup.h"
#include "events/kit/views/EventNotice.h"
#include "events/racing/energy/EnergyRaceConfigManager.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "events/racing/energy/Game_EnergyRace.h"
#include "events/racing/energy/UIEnergyRaceMainController.h"
#include "events/racing/energy/UIPopupEnergyRaceStartController.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "platform/data/JsonValue.h"
#include "platform/input/Input.h"

namespace Game {

namespace {

EnergyRaceModel& Hay() {
    return EnergyRaceModel::Instance();
}

// Joins the next level if none is under way, and reports a tap that cost all the energy that is missing.
ResList WinNextLevel() {
    Hay().TakeResult();
    Hay().JoinOrInitRacing();
    if (!Hay().IsJoinRacing()) return {};
    ResList prize = Hay().PrizeInReach();
    Progress score = Hay().GetCurrentLevel();
    EnergyTap tap{.board = MergeBoardEnum::Main, .energy = score.need - score.have};
    BoardHooks::Instance().energyTapped.RaiseRange(EnergyTapOrder::EnergyRace, EnergyTapOrder::EnergyRace, tap);
    return prize;
}

// The first press closes it, wherever it lands.
class UIEnergyRaceHelpController : public EventNotice {
public:
    void OnFrame() override {
        if (Input::WentDown()) OnCloseClicked();
    }
};

void AddEnergyRaceEntries(EventSetup& event) {
    EventEntry icon{.key = "Dc_HomeEnergyRace",
                    .view = "Prefabs/Activity/EnergyRace/DynamicHome_EnergyRace",
                    .open = [] { Hay().TryOpenMain(); },
                    .redDot = [] { return Hay().ShowRedPoint(); }};
    event.Entry(icon);
    icon.key = "Dc_GameEnergyRace";
    icon.view = "Prefabs/Activity/EnergyRace/DynamicGame_EnergyRace";
    icon.progress = [] { return Hay().GetCurrentLevel(); };
    event.Entry<Game_EnergyRace>(icon);
}

int DescribeEnergyRace(const std::string& what) {
    if (what == "level") return Hay().IsJoinRacing() ? Hay().GetCurrentIndex() + 1 : 0;
    if (what == "score") return Hay().GetCurrentLevel().have;
    if (what == "target") return Hay().GetCurrentLevel().need;
    if (what == "places") return Hay().GetFreePlaces();
    if (what == "climbers") return static_cast<int>(Hay().Storage().playerList.Count());
    throw ScriptFailure("ask for level, score, target, places or climbers");
}

void AddEnergyRaceOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "能量竞速";
    constexpr int lastSeconds = 10, two = 2;
    feature.Option({"ResetEnergyRace", category, "重置能量竞速"}, DebugPanel::HideThen([] { Hay().DebugReset(); }));
    event.ResetGuideOption({"ClearEnergyRaceGuide", category, "清理量竞速引导"}, {3101, 3102});
    auto score = AddNumberOption(feature, {"EnergyRaceScore", category, "需要增加的分数"});
    feature.Option({"SetEnergyRaceScore", category, "需要增加的分数"}, DebugPanel::HideThen([score] {
                       Hay().AddScore({*score, Vec3{}});
                   }));
    feature.Option({"SetRobotScore", category, "需要机器人刷新时间"},
                   DebugPanel::HideThen([] { Hay().DebugSetRobotScore(); }));
    feature.Option({"SetRobotScoreTwo", category, "刷新两个机器人的时间"},
                   DebugPanel::HideThen([] { Hay().DebugSetRobotScore(two); }));
    feature.Option({"SetEnergyRaceEndTime", category, "倒计时10秒"},
                   DebugPanel::HideThen([] { Hay().SetTempEndTime(lastSeconds); }));
    feature.Option({"SetEnergyRaceStartTime", category, "重置开始弹窗"},
                   DebugPanel::HideThen([] { Hay().DebugForgetPopUp(); }));
    feature.ScriptKey("energy-race", DescribeEnergyRace);
}

}

void AddEnergyRace(Feature& feature) {
    EventSetup event(
        feature, Hay(),
        {.join = [] { Hay().JoinOrInitRacing(); }, .earn = WinNextLevel, .claim = [] { Hay().TakeResult(); }});
    event.Window<UIEnergyRaceMainController>(UINameConst::UIEnergyRaceMain);
    event.Window<UIPopupEnergyRaceStartController>(UINameConst::UIPopupEnergyRaceStart);
    event.Window<RacePrizeBox>(UINameConst::UIEnergyRaceOpenBox, [] {
        return PrizeBoxArgs{.rewards = Hay().CurrentGroupEnergyRaceRewards().back()->PrizeAt(0), .look = 1};
    });
    event.Window<EventNotice>(UINameConst::UIPopupEnergyRaceFail);
    event.Window<EventNotice>(UINameConst::UIPopupEnergyRaceEnd);
    event.Window<UIEnergyRaceHelpController>(UINameConst::UIEnergyRaceHelp);
    event.PopUp("EnergyRaceModel.CanShowJoinRacing", [] { return Hay().CanShowJoinRacing(); });
    event.EndPopUp("EnergyRaceModel.TimeCheckRacingEnding", [] { return Hay().TimeCheckRacingEnding(); });
    event.EndPopUp("EnergyRaceModel.CanShowEnd", [] { return Hay().CanShowEnd(); });
    AddEnergyRaceEntries(event);
    AddScoreSources(feature, Hay(),
                    {.add = [](const ScoreGain& gain) { Hay().AddScore(gain); },
                     .energy = {{.turn = EnergyTapOrder::EnergyRace,
                                 .worth = [](const EnergyTap& tap) { return Hay().ScoreOf(tap.energy); }}}});
    AddEnergyRaceOptions(feature, event);
}

}
