// Joins The Wishing Walk to the game.
#include "common/events/EventEnum.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "events/errands/wishing_walk/StarViews.h"
#include "events/errands/wishing_walk/UIPopupStarJourneyController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/views/EventViewCache.h"
#include "framework/DebugPanel.h"
#include "framework/SceneHooks.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/AddOrderBadge.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/OrderDelivery.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/data/JsonValue.h"
#include "platform/scene/Node.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

StarJourneyModel& Walk() {
    return StarJourneyModel::Instance();
}

void PayStars(ServedOrder& served) {
    if (!Walk().IsCanShowActivity()) return;
    UserData::Reason reason(Protocol::ITEM_CHANGE_REASON_MAIN_TASK_REWARD);
    reason.data1 = served.order->id;
    if (int stars = Walk().StarsOf(*served.order)) {
        UserData::Instance().AddRes(UserData::StarJourney, stars, reason);
        served.tokens.push_back({UserData::StarJourney, stars});
    }
    After(&Walk(), 0, [] { Walk().ResetOrderTime(); });  // when the order is served
}

void FlyStars(const ServedOrder& served) {
    constexpr float seconds = 0.7f;
    const Node* target = MergeStarJourney::Find();
    OrderBadge* badge =
        served.card ? static_cast<BaseOrderArea*>(served.card.Get())->Badge(OrderBadgeKind::StarJourney) : nullptr;
    int stars = Walk().IsCanShowActivity() ? Walk().StarsOf(*served.order) : 0;
    if (!target || !badge || stars == 0) return;
    auto land = [expected = CurrencyGroupManager::Instance().Expect({UserData::StarJourney, stars})] {
        EventEnum::STAR_JOURNEY_UPDATE.Post();
    };
    OrderDelivery::FlyStarJourney(stars, OrderDelivery::CenterOf(*target), badge->FlightStart(), seconds,
                                  {&Walk(), land});
}

// Passes the gate that is open, and opens the next.
ResList OpenNextGate() {
    if (!Walk().IsRunning()) return {};
    Walk().UseStar({});
    Walk().AddStar(Walk().GetNeedTotalStar() - Walk().GetStarNum());
    ResList prize;
    for (int item : Walk().StarJourney().rewardId) prize.push_back({item, 1});
    return prize;
}

void SetStars(int stars) {
    Walk().AddStar(stars - Walk().GetStarNum());
    EventEnum::STAR_JOURNEY_UPDATE.Post();
}

void JoinOrders() {
    OrderHooks& hooks = OrderHooks::Instance();
    hooks.counted.Add(OrderCounter::StarJourney,
                      [](const ServedOrder& served) { Walk().OrderComplete(served.order->id, served.isDiscount); });
    hooks.tokens.Add(OrderToken::StarJourney, PayStars);
    hooks.flights.Add(OrderFlight::StarJourney, FlyStars);
    AddOrderBadge<StarBadge>(OrderBadgeKind::StarJourney);
    EventEnum::TRY_CREATE_ORDER_REFRESH.Listen({&Walk(), [] { Walk().NoteNewOrders(); }});
}

}

void AddWishingWalk(Feature& feature) {
    EventSetup event(feature, Walk(), {.earn = OpenNextGate, .claim = [] { Walk().UseStar({}); }});
    event.Window<UIPopupStarJourneyController>(UINameConst::UIPopupStarJourney);
    event.Window<UIPopupStarJourneyAwardController>(UINameConst::UIPopupStarJourneyAward);
    feature.OnLoad(LoadStep::OtherModels, {&Walk(), &StarJourneyModel::BringOldSheets});
    event.EndPopUp("StarJourneyModel.CanShowEndReward");
    event.Entry({.key = "Dc_HomeStarJourney",
                 .view = "Prefabs/Activity/StarJourney/DynamicHome_StarJourney",
                 .open = &StarJourneyModel::OpenStarJourneyPanel,
                 .isShown = [] { return Walk().IsCanShowActivity(); },
                 .redDot = [] { return Walk().CanShowGetReward(); },
                 .tokens = {UserData::StarJourney},
                 .introduction = StarJourneyEntrance});
    event.Entry<Game_Journey>({.key = "Dc_GameStarJourney",
                               .view = "Prefabs/Activity/StarJourney/DynamicGame_StarJourney",
                               .open = &StarJourneyModel::OpenStarJourneyPanel,
                               .isShown = [] { return Walk().IsCanShowActivity(); },
                               .redDot = &Game_Journey::IsGateOpen,
                               .tokens = {UserData::StarJourney},
                               .progress = &Game_Journey::LandedStars,
                               .introduction = StarJourneyEntrance});
    feature.Add(EventViewRow{"Activity/StarJourney/StarJourney", &Walk()});
    feature.Add(EventGuide{
        .event = GuidedEvent::StarJourney,
        .isRunning = [] { return Walk().IsCanShowActivity(); },
        .entry = [] { return ActivityDynamicEntryManager::Instance().FindCreatedEntry("Dc_GameStarJourney"); }});
    feature.Add(ResourceOwner{.ids = {UserData::StarJourney},
                              .get = [] { return Walk().GetStarNum(); },
                              .add = [](int, int count, const ItemChangeReasonArgs&) { Walk().AddStar(count); },
                              .grants = ResourceOwner::Grants::HubTellsBefore});
    feature.OnInit([] { JoinOrders(); });
    BoardHooks::Instance().screenTicked.Add([](MergeMainController&) { MergeStarJourney::Refresh(); });
    SceneHooks::Instance().boardSettled.Add([] { Walk().ResetOrderTime(); });

    feature.ScriptKey("walk-stage", [] { return Walk().GetCurrentState(); });
    feature.ScriptKey("star-in-sight", [] { return Walk().IsInCurrentTask(); });
    constexpr const char* category = "星星助力";
    feature.Option({"ClearStarJourney", category, "清理星星助力"}, DebugPanel::HideThen([] { Walk().RestartRun(); }));
    event.ResetGuideOption({"ClearStarJourneyGuide", category, "清理星星助力引导"}, {2101, 2102, 2103});
    feature.Option({"SetStarJourneyStarNum", category, "设置星星助力星星个数"}, SetStars,
                   [] { return Walk().GetStarNum(); });
    feature.Option({"ClearStarJourney1", category, "强刷任务"}, DebugPanel::HideThen([] { Walk().ResetOrderTime(); }));
}

}
