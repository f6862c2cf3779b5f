// Joins Lila's Round to the game.
#include "events/errands/post_round/DayLoopConfigManager.h"
#include "events/errands/post_round/DayLoopModel.h"
#include "events/errands/post_round/UIDayloopMainController.h"
#include "events/kit/EventSetup.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"

namespace Game {

namespace {

const Config::DayLoopConfigManager& RoundSheets() {
    return Config::DayLoopConfigManager::Instance();
}

DayLoopModel& Round() {
    return DayLoopModel::Instance();
}

// Brings as many letters as the next gate takes.
ResList ReachNextGate() {
    const RewardTrack gates = Round().Track();
    const RewardTrack::Step* next = gates.Next(Round().GetTotoalScore());
    if (!next) return {};
    UserData::Instance().AddRes(UserData::DayLoop, next->score - Round().GetTotoalScore(), {});
    return next->rewards;
}

void AddSources(Feature& feature) {
    AddScoreSources(
        feature, Round(),
        {.add = {&Round(), &DayLoopModel::AddScore},
         .token = UserData::DayLoop,
         .total = {&Round(), &DayLoopModel::GetTotoalScore},
         .merges = {{.turn = MergedOrder::DailyLoop,
                     .worth =
                         [](int item) {
                             return Round().CanAddScore() ? PointsOf(RoundSheets().DayLoopItemList, item) : 0;
                         }}},
         .orders = {
             {.turn = OrderToken::DayLoop,
              .badge = OrderBadgeKind::DayLoop,
              .worth = [](const StorageOrderItem& order) { return PointsOf(RoundSheets().DayLoopOrderList, order); },
              .tip = OrderTip::DayLoop,
              .isOpen = [] { return Round().CanAddScore(); }}}});
    UserData::Instance().diamondsSpent.Add(UserData::CounterOrder::DailyLoop,
                                           {&Round(), [](int count, bool) { Round().AddDiamondScore(count); }});
}

void AddOptions(Feature& feature) {
    constexpr const char* category = "单日活动";
    feature.Option({"ResetDayLoop", category, "重置单日活动"}, DebugPanel::HideThen([] { Round().RestartRun(); }));
    feature.Option({"ShowDayLoop", category, "显示单日活动界面"}, DebugPanel::HideThen([] {
                       if (Round().IsRunning()) DayLoopModel::OpenDayLoopPanel();  // its view comes with the run
                   }));
    feature.Option(
        {"AddDayLoopValue", category, "添加积分"},
        [](int total) {
            if (Round().IsCanShowActivity()) Round().Storage().totalScore = total;
        },
        [] { return Round().GetTotoalScore(); });
    auto minutes = AddNumberOption(feature, {"SetDayLoopEndTime", category, "结束时间(分钟)"});
    feature.Option({"SetJoinEndTime", category, "设置结束时间"},
                   [minutes] { Round().Storage().joinEndTime = APIManager::Now() + *minutes * MinuteMs; });
}

}

void AddPostRound(Feature& feature) {
    auto join = [] {
        if (!Round().Storage().isJoin) Round().Join();
    };
    EventSetup event(feature, Round(), {.join = join, .earn = ReachNextGate});
    event.Window<UIDayloopMainController>(UINameConst::UIDayloopMain, {.showsHelp = true});
    event.PopUp("DayLoopModel.CanShowJoin", [] { return Round().CanShowJoin(); });
    event.PopUp("DayLoopModel.CanPopReward", [] { return Round().CanPopReward(); });
    event.Entry({.key = "Dc_HomeDayLoop",
                 .view = "Prefabs/Activity/Dayloop/DynamicHome_Dayloop",
                 .open = DayLoopModel::OpenDayLoopPanel,
                 .isShown = [] { return Round().CanAddScore(); },
                 .tokens = {UserData::DayLoop}});
    event.Entry({.key = "Dc_GameDayLoop",
                 .view = "Prefabs/Activity/Dayloop/DynamicGame_Dayloop",
                 .open = DayLoopModel::OpenDayLoopPanel,
                 .isShown = [] { return Round().CanAddScore(); },
                 .tokens = {UserData::DayLoop},
                 .progress = [] { return Round().ToNextGate(); }});
    AddSources(feature);
    feature.ScriptKey("letters", [] { return Round().GetTotoalScore(); });
    AddOptions(feature);
}

}
