// Joins Stepping Stones to the game.
#include "common/events/EventEnum.h"
#include "events/kit/EventSetup.h"
#include "events/racing/order/OrderRacingConfigManager.h"
#include "events/racing/order/OrderRacingIcons.h"
#include "events/racing/order/OrderRacingModel.h"
#include "events/racing/order/OrderRacingPopups.h"
#include "events/racing/order/UIOrderRacingMainController.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

OrderRacingModel& Race() {
    return OrderRacingModel::Instance();
}

void JoinNextRound() {
    Race().TakeResult();
    Race().JoinOrInitRacing();
}

// Joins the next round if none is under way, and reports served orders until the player has crossed the pond.
ResList WinNextRound() {
    if (Race().CanJoin() || Race().HasResultWaiting()) JoinNextRound();
    while (Race().ShowEntrance() && !Race().Storage().isDone) {
        Race().AutoNextProgress();
        EventEnum::CompleteOrder.Raise();
    }
    if (!Race().HasResultWaiting()) return {};
    return {Race().CurRacing()->ShareWith(static_cast<int>(Race().Storage().completeList.Count()))};
}

OrderRaceResult SampleResult() {
    const OrderRacingModel::Row* round = Race().CurRacing();
    const auto& racers = Race().Storage().playerList;
    return {.isWon = true, .pool = round->Pool(), .share = round->ShareWith(2), .partners = {racers[1], racers[2]}};
}

JsonValue DescribeOrderRace(const std::string& what) {
    const StorageOrderRacing& record = Race().Storage();
    if (what == "round") return record.runRounds.Get();
    if (what == "stage") return record.curProgressIndex.Get();
    if (what == "score") return Race().Me() ? Race().Me()->curScore.Get() : 0;
    if (what == "won") return static_cast<int>(record.awardList.Count());
    if (what == "racers") return static_cast<int>(record.playerList.Count());
    if (what == "state")
        return std::string(Race().CanJoin()            ? "between"
                           : Race().HasResultWaiting() ? "over"
                           : Race().IsStageWaiting()   ? "hopping"
                                                       : "running");
    throw ScriptFailure("ask for round, stage, score, won, racers or state");
}

void AddOrderRacingOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "RRR熔岩挑战";
    constexpr int lastSeconds = 10;
    feature.Option({"ResetOrderRacing", category, "重置"}, DebugPanel::HideThen([] { Race().DebugReset(); }));
    event.ResetGuideOption({"ResetOrderRacingGuide", category, "重置引导"}, {3001, 3002, 3003});
    auto score = AddNumberOption(feature, {"OrderRacingScore", category, "需要增加的分数"});
    feature.Option({"SetOrderRacingScore", category, "需要增加的分数"}, [score] { Race().AddScore(*score); });
    feature.Option({"SeOrderRacingEndTime", category, "活动倒计时10秒"},
                   DebugPanel::HideThen([] { Race().SetTempEndTime(lastSeconds); }));
    feature.Option({"SeOrderRacingProgressEndTime", category, "阶段倒计时10秒"},
                   DebugPanel::HideThen([] { Race().SetProgressEndTime(lastSeconds); }));
    feature.ScriptKey("order-race", DescribeOrderRace);
}

}

void AddOrderRace(Feature& feature) {
    EventSetup event(feature, Race(),
                     {.join = JoinNextRound, .earn = WinNextRound, .claim = [] { Race().TakeResult(); }});
    event.Window<UIOrderRacingMainController>(UINameConst::UIOrderRacingMain);
    event.Window<UIPopupOrderRacingStartController>(UINameConst::UIOrderRacingStart);
    event.Window<UIPopupOrderRacingEndController>(UINameConst::UIOrderRacingEnd);
    event.Window<UIOrderRacingOpenBoxController>(UINameConst::UIOrderRacingOpenBox, SampleResult);
    event.Window<EventNotice>(UINameConst::UIOrderRacingFail);
    event.Window<EventNotice>(UINameConst::UIOrderRacingHelp);
    event.PopUp("OrderRacingModel.CanShowJoinRacing", [] { return Race().CanShowJoinRacing(); });
    event.EndPopUp("OrderRacingModel.TimeCheckRacingEnding", [] { return Race().TimeCheckRacingEnding(); });
    event.EndPopUp("OrderRacingModel.CanShowEnd", [] { return Race().CanShowEnd(); });

    EventEntry icon{.key = "Dc_HomeOrderRacing",
                    .view = "Prefabs/Activity/LavaChallenge/DynamicHome_LavaChallenge",
                    .open = [] { Race().TryOpenMain(); },
                    .isShown = [] { return Race().ShowEntrance(); },
                    .redDot = [] { return Race().ShowRedPoint(); }};
    event.Entry<Home_OrderRacing>(icon);
    icon.key = "Dc_GameOrderRacing";
    icon.view = "Prefabs/Activity/LavaChallenge/DynamicGame_LavaChallenge";
    event.Entry<Game_OrderRacing>(icon);
    AddOrderRacingOptions(feature, event);
}

}
