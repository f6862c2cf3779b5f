#include "events/melon/MelonSetup.h"

#include "common/time/TimeTexts.h"
#include "events/melon/MelonOptions.h"
#include "events/melon/MelonPackWindows.h"
#include "events/melon/MelonPopups.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/OrderBadge.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/time/Durations.h"
#include "tutorial/LessonBoard.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

// What the order brings.
class MelonBadge : public OrderValueBadge {
public:
    const MelonEvent* event = nullptr;

private:
    bool IsOpen() const override { return event->IsStart(); }
    ResData ValueOf(const StorageOrderItem& order) const override { return event->GetOrderRewardCardId(order); }
};

// What a pack brings for the event's boards flies to the icon in sight, unless the basket itself is open.
class MelonIcon : public EventIcon {
    void OnBound() override { FlyObjectManager::Instance().AddTarget({this, &MelonIcon::FindTarget}); }
    Node* FindTarget(int itemId) {
        const MelonEvent& event = Owner<MelonEvent>();
        const MelonEdition& edition = event.Edition();
        if (!event.IsOwnItem(itemId) || UIManager::Instance().GetOpenedWindowByPath(edition.windows.main))
            return nullptr;
        return ActivityDynamicEntryManager::Instance().FindCreatedEntry(
            KeyInSight(edition.board.key, edition.home.key));
    }
};

// Lets the run be old enough for its first pack.
TrialSale SellFirstPack(MelonEvent& model) {
    StorageWatermelonBase& record = model.Common();
    record.isStart = true;
    record.startActivityTime = NowMs() - 2 * HourMs;
    const MelonPackageConfig* package = model.GetCurrentPackage();
    const Deal deal = package ? model.DealOf(*package) : Deal();
    return {deal.shopId, deal.goods, deal.gifts};
}

ResList CountWaiting(const MelonEvent& model) {
    ResList items;
    for (int id : model.Common().unSetItems) items.push_back({id, 1});
    for (const TableMergeItem* item : model.OwnItems())
        items.push_back({item->id, UserData::Instance().GetRes(item->id)});
    return items;
}

void AddOrderTokens(MelonEvent& model) {
    TimedEvent* owner = &model.AsEvent();
    OrderHooks& orders = OrderHooks::Instance();
    orders.tokens.Add(*model.Edition().orderToken,
                      {owner, [&model](const ServedOrder& served) { model.TryProductWaterMellon(served); }});
    orders.badge.Add(*model.Edition().orderBadge,
                     {owner, [&model](BaseOrderArea& card) {
                          card.AddBadge<MelonBadge>(*model.Edition().orderBadge, OrderValueBadge::View).event = &model;
                      }});
}

void AddPackViews(EventSetup& event, MelonEvent& model) {
    const MelonEdition& edition = model.Edition();
    auto withPack = [&model] {
        SellFirstPack(model);
        return NoArgs();
    };
    event.Window<UIPopupSummerWatermelonGiftController>(edition.windows.gift, withPack);
    if (!edition.windows.pair.empty())
        event.Window<UIPopupSummerWatermelonOneAndOneController>(edition.windows.pair, withPack);
    for (bool isPair : {false, true}) {
        const MelonEdition::Entry& gift = isPair ? edition.pairHome : edition.giftHome;
        if (gift.key.empty()) continue;
        auto isSold = [&model, isPair] { return model.Edition().sellsPair() == isPair && model.GetCurrentPackage(); };
        auto timeLeft = [&model] {
            return CommonUtils::IconTimeStr(model.GetPackageLeftTime(model.GetCurrentPackage()));
        };
        event.Entry({.key = gift.key,
                     .place = EntryPlace::RightBar,
                     .view = std::string(gift.view),
                     .open = {&model.AsEvent(), [&model] { model.OpenGiftPopup(); }},
                     .isShown = {&model.AsEvent(), isSold},
                     .timeText = {&model.AsEvent(), timeLeft}});
    }
}

}

void AddMelonEvent(Feature& feature, EventSetup& event, MelonEvent& model) {
    const MelonEdition& edition = model.Edition();
    TimedEvent* owner = &model.AsEvent();
    event.Window<UIPopupSummerWatermelonStartController>(edition.windows.start);
    event.Window<EventNotice>(edition.windows.help);
    event.Window<UISummerWatermelonRewardController>(edition.windows.newLevel, [&model] {
        return EventNoticeArgs{.rewards = {{model.OwnItems()[3]->id, 1}}, .then = {}};
    });
    event.Window<UIPopupSummerWatermelonEndController>(
        edition.windows.end, {.rewards = {{UserData::Coin, 40}, {UserData::Energy, 20}}, .then = {}});

    event.EndPopUp(edition.popUps.ended, {owner, [&model] { return model.CanShowUnCollectRewardsUI(); }});
    event.PopUp(edition.popUps.start, {owner, [&model] { return model.CanShowStartView(); }});
    event.PopUp(AutoPopUp{.name = edition.popUps.package,
                          .popAction = {owner, [&model] { return model.CanShowPackagePopupEachDay(); }},
                          .sells = {owner, [&model] { return model.GetCurIndex() == 0; }}});
    for (const MelonEdition::Entry& entry : {edition.home, edition.board})
        event.Entry<MelonIcon>({.key = entry.key,
                                .view = std::string(entry.view),
                                .open = {owner, [&model] { model.OpenMainPopup(); }},
                                .isShown = {owner, [&model] { return model.IsStart(); }},
                                .redDot = {owner, [&model] { return model.TokensInSight(); }},
                                .countsFrom = 2,
                                .tokens = edition.tokens});
    AddPackViews(event, model);
    AddPacks(feature, model,
             {.offer = {owner, [&model] { return SellFirstPack(model); }},
              .contents = {edition.sheetsPath, "RewardId", "RewardNum"},
              .waiting = {owner, [&model] { return CountWaiting(model); }},
              .isOnlyForBoards = {owner, [&model](int itemId) { return model.IsOwnItem(itemId); }}});

    feature.Add(LessonBoard{edition.windows.main, edition.lessons.guideType});
    if (edition.orderToken) AddOrderTokens(model);
    AddMelonOptions(feature, model);
}

}
