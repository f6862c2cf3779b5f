// Script keys and options for orders, and how the simple player serves them.
#include <algorithm>
#include <utility>

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptHooks.h"
#include "debug/script/ScriptWorld.h"
#include "framework/Feature.h"
#include "framework/Registry.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/model/OrderValue.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

JsonValue ReadOrders() {
    JsonValue all(JsonValue::Kind::List);
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders()) {
        JsonValue entry(JsonValue::Kind::Object), items(JsonValue::Kind::List);
        for (int id : order->needItemIds) items.Add(id);
        entry.Set("slot", order->slot.Get());
        entry.Set("id", order->id.Get());
        entry.Set("items", std::move(items));
        entry.Set("coins", CommonUtils::GetTaskValue(order.get()));
        entry.Set("ready", BaseOrderManager::Instance().HasAllItems(*order));
        all.Add(std::move(entry));
    }
    return all;
}

// Adds an order for the item, in the slot that holds any number of them.
void AddOrderFor(int itemId) {
    BaseOrderManager::AnnounceOrders({BaseOrderManager::Instance().GenerateOrder(
        {.requirements = {itemId}, .type = OrderType::MergeLineFix, .slot = SlotType::MergeLineFix})});
}

// Adds an order that counts as a random one: "SLOT=ITEM".
void AddOrderInSlot(const std::string& text) {
    size_t equals = text.find('=');
    if (equals == std::string::npos) throw ScriptFailure("write SLOT=ITEM");
    BaseOrderManager::AnnounceOrders(
        {BaseOrderManager::Instance().GenerateOrder({.requirements = {ScriptInteger(text.substr(equals + 1))},
                                                     .type = OrderType::Random1,
                                                     .slot = SlotType(ScriptInteger(text.substr(0, equals)))})});
}

// Adds the order and its item in one step, unless somebody wants that item already.
void AddReadyOrderFor(int itemId) {
    int cell = MergeManager::Instance().FindEmptyGrid(0, MergeBoardEnum::Main);
    if (cell < 0 || BaseOrderManager::Instance().IsOrderRequirementItemStorage(itemId)) return;
    MergeManager::Instance().SetNewBoardItem(cell, itemId, MergeItemStatus::open, RefreshItemSource::rewards,
                                             MergeBoardEnum::Main);
    AddOrderFor(itemId);
}

void AllowAllOrders() {
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        BaseOrderManager::Instance().DebugFinishOrderIds.insert(order->id);
    EventEnum::DEBUG_ORDER_REFRESH.Post();
}

void ShowOrderData(bool isShown) {
    BaseOrderManager::Instance().IsOpenDebugModule = isShown;
    EventEnum::DEBUG_ORDER_REFRESH.Post();
}

// ---- The simple player

ResList PrizeOfChainEndedBy(const StorageOrderItem& order) {
    if (TypeOfOrder(order) != OrderType::LimitLine) return {};
    const StorageLimitOrderLine& line = *SavedHome().limitOrderLine;
    auto chain = LimitOrderLineEvent::Get().FindGroup(line.groupId);
    return chain && chain->OrderIds.back() == line.orderId ? chain->rewards : ResList();
}

Booking BookServing(const StorageOrderItem& order) {
    Booking booking;
    auto add = [&booking](const ResList& rewards) { booking.change = Sum(booking.change, CountRewards(rewards)); };
    for (int id : order.needItemIds) booking.change = Sum(booking.change, {{id, -1}});
    add(ResData::FromLists(order.rewardIds.Copy(), order.rewardNums.Copy()));
    add(ResData::FromLists(order.extraRewardIds.Copy(), order.extraRewardNums.Copy()));
    add(PrizeOfChainEndedBy(order));
    for (const OrderPay& event : Registry<OrderPay>::All()) add(event.rewards(order));
    for (const OrderLuck& event : Registry<OrderLuck>::All())
        for (Amounts& draw : event.draws(order)) booking.oneOf.push_back(std::move(draw));
    return booking;
}

bool ServeOrder(SimplePlayer& player) {
    BaseOrderManager& orders = BaseOrderManager::Instance();
    BaseOrderController* strip = BaseOrderController::Instance();
    OrderPtr order = orders.GetFirstCompletableOrder();
    if (!order || strip->IsMoving() || !BaseOrderManager::MayBeServed(*order)) return false;
    const Ref<BaseOrderArea> card = strip->GetTaskItem(order->id);
    if (!card->CanTouchComplete) return false;
    player.Wait(SimplePlayer::Patience);  // until the cards stand still
    if (!card || !card->IsComplteTask() || !BringIntoView(player, card->Child("Root/Button"))) return false;

    return player.Do("served " + order->id.Get(), BookServing(*order), [&] {
        if (card) player.hands.press(ScriptWorld::Middle(card->Child("Root/Button")));
        for (player.hands.watch(); strip->IsMoving();) player.hands.watch();
        UIWindow* question = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupCompleteOrder);
        if (!question) return;
        player.Count("served from the bag");
        player.Wait(SimplePlayer::Patience);
        player.hands.press(ScriptWorld::Middle(question->Child("Root/ButtonGroup/ButtonCancel")));
        player.Wait(SimplePlayer::Patience);
    });
}

// The player has each of its items, or something that produces it.
bool CanBeWorkedOn(const OrderPtr& order) {
    return BaseOrderManager::Instance().HasAllItems(*order) || std::ranges::all_of(order->needItemIds, [](int id) {
               return MergeResourceManager::HaveMergeItem(RowOf(id));
           });
}

// Whether the card says what the board and the bag hold. A resting order is never ready.
bool IsRight(const BaseOrderArea& card) {
    const BaseOrderManager& orders = BaseOrderManager::Instance();
    const OrderPtr& order = card.Order();
    return !BaseOrderManager::CurrentOrders().Contains(order) || orders.IsDebugFinishOrder(order->id) ||
           card.IsComplteTask() == (orders.HasAllItems(*order) && BaseOrderManager::MayBeServed(*order));
}

void LookAtOrders(SimplePlayer& player) {
    constexpr double untilNextTick = 1.1;  // a card notices only then that its order has rested
    if (std::ranges::none_of(BaseOrderManager::CurrentOrders(), CanBeWorkedOn)) player.Count("nothing to work on");
    auto cards = [] { return BaseOrderController::Instance()->OrderAreas(); };
    if (!std::ranges::all_of(cards(), [](const BaseOrderArea* card) { return IsRight(*card); }))
        player.Wait(untilNextTick);
    for (const BaseOrderArea* card : cards())
        if (!IsRight(*card)) player.Fail("the card of " + card->Order()->id.Get() + " is wrong about its items");
}

}

void AddOrderDebug(Feature& feature) {
    feature.ScriptKey("orders", ReadOrders);
    feature.ScriptKey("served", [] { return BaseOrderManager::FinishOrderCount(); });
    feature.Option("order", AddOrderFor);
    feature.Option("slot-order", AddOrderInSlot);
    feature.Option("ready-order", AddReadyOrderFor);
    feature.Option("allow-orders", AllowAllOrders);
    feature.Option("order-data", ShowOrderData);
    feature.Add(BusyCheck{[] { return OrderStripView::Get().IsDelivering(); }});
    feature.Add(PlayerHabit{"orders served", UINameConst::MergeMain, 120, ServeOrder});
    feature.Add(PlayerCheck{UINameConst::MergeMain, LookAtOrders});
}

}
