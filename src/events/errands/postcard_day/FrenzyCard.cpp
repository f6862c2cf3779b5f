// Joins Postcard Day to the game.
#include "events/errands/postcard_day/FrenzyCardBadge.h"
#include "events/errands/postcard_day/FrenzyCardConfigManager.h"
#include "events/errands/postcard_day/FrenzyCardModel.h"
#include "events/errands/postcard_day/UIPopupFrenzyCardController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/AddOrderBadge.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

FrenzyCardModel& Frenzy() {
    return FrenzyCardModel::Instance();
}

// Reports an order as served that is hard enough for the last band of the sheet's first row.
ResList ServeHardestOrder() {
    constexpr int hardestItem = 11211;
    const Config::FrenzyCardReward* row = Config::FrenzyCardConfigManager::Instance().FrenzyCardRewardList.First();
    if (!row) return {};
    ServedOrder served{.order = std::make_shared<StorageOrderItem>()};
    served.order->slot = row->SlotId;
    served.order->needItemIds.Add(hardestItem);
    OrderHooks::Instance().tokens.RaiseRange(OrderToken::FrenzyCard, OrderToken::FrenzyCard, served);
    return {{row->RewardCardId.back(), 1}};
}

}

void AddFrenzyCard(Feature& feature) {
    EventSetup event(feature, Frenzy(), {.join = [] { Frenzy().Storage().isJoin = true; }, .earn = ServeHardestOrder});
    event.Window<UIPopupFrenzyCardController>(UINameConst::UIPopupFrenzyCard);
    event.PopUp("FrenzyCardModel.CanShowJoin", [] { return Frenzy().CanShowJoin(); });
    auto open = [] {
        Frenzy().Storage().isJoin = true;  // whoever has seen it needs no invitation any more
        UIManager::Open<UIPopupFrenzyCardController>();
    };
    event.Entry(
        {.key = "Dc_HomeFrenzyCard", .view = "Prefabs/Activity/FrenzyCard/DynamicHome_FrenzyCard", .open = open});

    OrderHooks& orders = OrderHooks::Instance();
    orders.tokens.Add(OrderToken::FrenzyCard, {&Frenzy(), &FrenzyCardModel::AddFrenzyCard});
    AddOrderBadge<FrenzyCardBadge, BaseOrderArea::BadgePlace::OnCard>(OrderBadgeKind::FrenzyCard);
    feature.Add(EventGuide{.event = GuidedEvent::FrenzyCard,
                           .isRunning = [] { return Frenzy().IsRunning() && Frenzy().Storage().isJoin; }});

    constexpr const char* category = "卡册狂热活动";
    constexpr int badgeGuideStep = 2601;
    feature.Option({"RestFrenzyCard", category, "重置卡册狂热"}, [] { Frenzy().DebugClear(); });
    event.ResetGuideOption({"ResetFrenzyCardGuide", category, "重置卡册狂热引导"}, {badgeGuideStep});
}

}
