#include "game/orders/model/BaseOrderManager.h"

#include <algorithm>
#include <bit>
#include <charconv>

#include "common/events/EventEnum.h"
#include "config/order/OrderConfigManager.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/orders/creators/EventCreators.h"
#include "game/orders/creators/FixedCreators.h"
#include "game/orders/creators/RandomCreators.h"
#include "game/orders/model/OrderEvents.h"
#include "platform/time/Timers.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

constexpr SlotType allSlots[] = {SlotType::Slot1,      SlotType::Slot2,        SlotType::Slot3,
                                 SlotType::Slot4,      SlotType::Slot5,        SlotType::Slot6,
                                 SlotType::Slot7,      SlotType::LimitTime,    SlotType::LimitLine,
                                 SlotType::CrazeOrder, SlotType::MergeLineFix, SlotType::WeekReward};

// The first creator that makes an order fills the slot.
constexpr Creator creators[] = {
    Creator::Of<CreatorFix>(),       Creator::Of<CreatorFree>(),      Creator::Of<CreatorWeekReward>(),
    Creator::Of<CreatorLimitLine>(), Creator::Of<CreatorRandom1>(),   Creator::Of<CreatorRandom2>(),
    Creator::Of<CreatorRandom3>(),   Creator::Of<CreatorRandom4>(),   Creator::Of<CreatorRandom5>(),
    Creator::Of<CreatorRecycle>(),   Creator::Of<CreatorLimitTime>(), Creator::Of<CreatorCreazeOrder>(),
};

bool IsOnStrip(const StorageOrderItem& order) {
    const OrderStripView& strip = OrderStripView::Get();
    return !strip.Exists() || strip.FindCard(order.id);
}

bool HasReadyCard(const StorageOrderItem& order) {
    const OrderCardView* card = OrderStripView::Get().FindCard(order.id);
    return card && card->IsComplteTask();
}

template <class Test>
OrderPtr FindOpenOrder(Test test) {
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        if (order && test(*order)) return order;
    return nullptr;
}

template <class Test>
void RemoveOpenOrders(Test test) {
    std::vector<std::string> removed;
    while (OrderPtr order = FindOpenOrder(test)) {
        removed.push_back(order->id);
        SavedOrders().orders.Remove(order);
    }
    SavedOrders().unknownOrders->RemoveAll(test);
    EventEnum::ORDER_REMOVE_REFRESH.Post(removed);
}

// A craze order has a running number in place of a row.
auto IsOfRow(int orgId) {
    return [text = std::to_string(orgId)](const StorageOrderItem& order) {
        return order.orgId == text && TypeOfOrder(order) != OrderType::CrazeOrder;
    };
}

// Nobody could ever serve such an order, and it would block its slot.
bool IsBroken(const OrderPtr& order) {
    return !order || order->needItemIds.IsEmpty() || order->needItemIds.Count() != order->needItemNums.Count() ||
           std::ranges::any_of(order->needItemIds, MergeConfigManager::IsWithdrawn);
}

bool AsksForKnownItems(const OrderPtr& order) {
    return std::ranges::all_of(order->needItemIds, [](int id) { return RowOf(id) != nullptr; });
}

void ReportEmptySheets() {
    const auto& tables = Config::OrderConfigManager::Instance();
    const std::pair<const char*, bool> sheets[] = {
        {"ordercommon", tables.OrderCommonList.IsEmpty()}, {"orderfix", tables.OrderFixList.IsEmpty()},
        {"orderrandom", tables.OrderRandomList.IsEmpty()}, {"orderfilter", tables.OrderFilterList.IsEmpty()},
        {"orderitem", tables.OrderItemList.IsEmpty()},     {"orderweight", tables.OrderWeightList.IsEmpty()},
        {"orderhead2", tables.OrderHead2List.IsEmpty()},
    };
    for (const auto& [name, isEmpty] : sheets)
        if (isEmpty) Log::Warning("the order sheet {0} is empty", name);
}

}

const StorageList<StorageOrderItem>& BaseOrderManager::CurrentOrders() {
    return SavedOrders().orders;
}

int BaseOrderManager::FinishOrderCount() {
    return SavedOrders().finishOrderCount;
}

// ---- Slots

void BaseOrderManager::Init() {
    ReportEmptySheets();
    DropBrokenOrders();
    PutUnknownAside();
    InitInvoke();
}

void BaseOrderManager::DropBrokenOrders() {
    for (const OrderPtr& order : CurrentOrders().Copy()) {
        if (!IsBroken(order)) continue;
        Log::Warning("the saved order {0} can never be served and is dropped", order ? order->id.Get() : "null");
        SavedOrders().orders.Remove(order);
    }
}

// The slot of an order whose items the table does not know is free for another one meanwhile.
void BaseOrderManager::PutUnknownAside() {
    StorageOrder& saved = SavedOrders();
    saved.unknownOrders->GiveBack([&](const OrderPtr& order, int place) {
        if (!AsksForKnownItems(order)) return false;
        saved.orders.Insert(std::min(static_cast<size_t>(place), saved.orders.Count()), order);
        return true;
    });
    saved.unknownOrders->TakeFrom(saved.orders, AsksForKnownItems);
}

void BaseOrderManager::InitInvoke() {
    constexpr const char* timer = "AutoTryCreateOrder";
    constexpr double firstDelay = 10, period = 30;
    CancelEvery(this, timer);
    Every(this, timer, firstDelay, period, [this] {
        if (Presence::IsThere()) AutoTryCreateOrder();  // the save of who has logged out stays as it is
    });
}

void BaseOrderManager::AutoTryCreateOrder(bool isStarJourney) {
    OrderList made = TryCreateOrder(nullptr);
    if (!made.empty() || isStarJourney) AnnounceOrders(made);
}

void BaseOrderManager::AnnounceOrders(const OrderList& orders) {
    EventEnum::TRY_CREATE_ORDER_REFRESH.Post(Value::List(orders.begin(), orders.end()));
}

OrderList BaseOrderManager::TryCreateOrder(const OrderPtr& finishOrder) {
    OrderList made;
    for (SlotType slot : allSlots) {
        if (FindOpenOrder([slot](const auto& order) { return SlotOf(order) == slot; })) continue;
        if (OrderPtr order = TryCreateOrder(slot, finishOrder)) made.push_back(order);
    }
    return made;
}

OrderPtr BaseOrderManager::TryCreateOrder(SlotType slot, const OrderPtr& finishOrder) {
    for (const Creator& creator : creators)
        if (creator.canCreate(slot))
            if (OrderPtr order = creator.tryCreate(slot, finishOrder)) return order;
    return nullptr;
}

void BaseOrderManager::TryRemoveOrder(int orgId) {
    RemoveOpenOrders(IsOfRow(orgId));
}

void BaseOrderManager::TryRemoveOrder(OrderType type) {
    RemoveOpenOrders([type](const auto& order) { return TypeOfOrder(order) == type; });
}

void BaseOrderManager::HideOrders(OrderType type) const {
    std::vector<std::string> hidden;
    for (const OrderPtr& order : GetOrdersByType(type)) hidden.push_back(order->id);
    if (!hidden.empty()) EventEnum::ORDER_REMOVE_REFRESH.Post(hidden);
}

void BaseOrderManager::TryRemoveFinishOrderId(int orgId) {
    SavedOrders().finishOrderIds.Remove(std::to_string(orgId));
}

void BaseOrderManager::ResetRefreshTime(OrderType type) {
    CreatorRandom1::ResetRefreshTime(type);
    CreatorRandom2::ResetRefreshTime(type);
    CreatorRandom3::ResetRefreshTime(type);
    CreatorRandom5::ResetRefreshTime(type);
    CreatorRandom4::ResetRefreshTime(type);
}

// ---- Queries

bool BaseOrderManager::HaveOrder(int orgId) const {
    return FindOpenOrder(IsOfRow(orgId)) != nullptr;
}

bool BaseOrderManager::IsFinishOrder(int orgId) const {
    return SavedOrders().finishOrderIds.ContainsKey(std::to_string(orgId));
}

OrderPtr BaseOrderManager::GetOrderItem(std::string_view id) const {
    return FindOpenOrder([id](const auto& order) { return order.id == id; });
}

OrderList BaseOrderManager::GetOrdersByType(OrderType type) const {
    OrderList found = CurrentOrders().Copy();
    std::erase_if(found, [type](const OrderPtr& order) { return TypeOfOrder(*order) != type; });
    return found;
}

int BaseOrderManager::GetCurMaxTaskID() const {
    int largest = -1;
    for (const OrderPtr& order : CurrentOrders()) {
        std::string_view id = order->id;
        int number = 0;
        auto [end, error] = std::from_chars(id.begin(), id.end(), number);
        if (error == std::errc() && end == id.end()) largest = std::max(largest, number);
    }
    return largest;
}

bool BaseOrderManager::ItemIsOrderRequired(int itemId, Among among) const {
    return nullptr != FindOpenOrder([&](const auto& order) {
               return order.needItemIds.Contains(itemId) && (among == Among::All || IsOnStrip(order));
           });
}

BaseOrderManager::ItemCounts BaseOrderManager::GetOrderNeedCounts(Among among) const {
    ItemCounts needs;
    for (const OrderPtr& order : CurrentOrders())
        if (among == Among::All || IsOnStrip(*order))
            for (const auto& [id, count] : GetOrderRequirementMap(*order)) needs[id] += count;
    return needs;
}

bool BaseOrderManager::MayBeServed(const StorageOrderItem& order) {
    return SlotOf(order) != SlotType::WeekReward || WeekRewardEvent::Get().CanCompletedTask();
}

OrderList BaseOrderManager::ServableOrders() {
    OrderList orders = CurrentOrders().Copy();
    std::erase_if(orders,
                  [](const OrderPtr& order) { return !CanCreateOrderUI(TypeOfOrder(*order)) || !MayBeServed(*order); });
    return orders;
}

bool BaseOrderManager::LacksSmallThing(const StorageOrderItem& order, int multiplier) {
    int skippedLevels = std::bit_width(static_cast<unsigned>(multiplier)) - 1;
    return std::ranges::any_of(GetOrderRequirementMap(order), [skippedLevels](const auto& need) {
        const TableMergeItem* row = RowOf(need.key);
        Stock stock = CountStock(need.key);
        return row && row->level <= skippedLevels && stock.onBoard + stock.inBags < need.value &&
               std::ranges::any_of(row->re_line,
                                   [](int id) { return MergeConfigManager::IsEnergyTorrentProduct(RowOf(id)); });
    });
}

bool BaseOrderManager::IsOrderRequirementItem(int itemId) const {
    return nullptr != FindOpenOrder([itemId](const auto& order) {
               return order.needItemIds.Contains(itemId) && IsOnStrip(order) && MayBeServed(order);
           });
}

bool BaseOrderManager::IsFinishAndOrderRequirement(int itemId) const {
    return nullptr != FindOpenOrder([itemId](const auto& order) {
               return order.needItemIds.Contains(itemId) && HasReadyCard(order) && MayBeServed(order);
           });
}

bool BaseOrderManager::CanCompleteOrder(std::string_view orderId) const {
    OrderPtr order = orderId.empty() ? nullptr : GetOrderItem(orderId);
    return order && HasReadyCard(*order);
}

OrderPtr BaseOrderManager::GetFirstCompletableOrder() const {
    return FindOpenOrder(HasReadyCard);
}

int BaseOrderManager::GetFirstCompletableOrderIndex() const {
    OrderPtr order = GetFirstCompletableOrder();
    return order ? CurrentOrders().IndexOf(order) : -1;
}

bool BaseOrderManager::CanCreateOrderUI(OrderType type) {
    switch (type) {
        case OrderType::LimitTime: return LimitTimeOrderEvent::Get().CanCreateOrderUI();
        case OrderType::LimitLine: return LimitOrderLineEvent::Get().CanCreateOrderUI();
        case OrderType::CrazeOrder: return CrazeOrderEvent::Get().CanCreateOrderUI();
        default: return true;
    }
}

}

template class Framework::Manager<Game::BaseOrderManager>;
