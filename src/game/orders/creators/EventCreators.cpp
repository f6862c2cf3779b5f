#include "game/orders/creators/EventCreators.h"

#include <algorithm>
#include <cstdlib>

#include "common/random/Choice.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/UserData.h"
#include "game/orders/creators/CreatorCommon.h"
#include "game/orders/model/BaseOrderManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "sdk/storage/records/ScoreEvents.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

// Remembers in the save that a chain has moved on and its next order could not be made yet.
class OwedOrder {
public:
    explicit OwedOrder(SlotType slot) : key(Format("Key_Owed_{0}", static_cast<int>(slot))) {}
    bool IsOwed() const { return SavedOrders().orderRefreshTime.Get(key) != 0; }
    void Forget() {
        if (IsOwed()) SavedOrders().orderRefreshTime.Remove(key);
    }
    OrderPtr Settle(OrderPtr made) {
        if (made)
            Forget();
        else
            SavedOrders().orderRefreshTime.Set(key, 1);
        return made;
    }

private:
    std::string key;
};

bool IsOfType(const OrderPtr& order, OrderType type) {
    return order && TypeOfOrder(*order) == type;
}

OrderPtr AnnounceFirst(OrderPtr order) {
    if (!order) return nullptr;
    OwedOrder(SlotOf(*order)).Forget();
    BaseOrderManager::AnnounceOrders({order});
    return order;
}

// Widens the band until something fits, and drops its lower bound last. Returns 0 when nothing fits even then.
int DrawFromBand(const ItemPool& pool, DifficultyBand band, SlotType slot) {
    constexpr int widestStep = 5, anyDifficulty = INT32_MAX - 1;
    ItemPool fitting;
    for (int step = 0; step <= widestStep && fitting.empty(); ++step)
        fitting = CreatorCommon::FilterAvailableItems(pool, step == 0 ? band : band.Widened(step), {}, slot);
    if (fitting.empty()) {
        DifficultyBand last{0, slot == SlotType::LimitTime ? anyDifficulty : band.max};
        fitting = CreatorCommon::FilterAvailableItems(pool, last, {}, slot);
    }
    return IListExtensions::RandomPickOne(fitting).itemId;
}

int RandomEventHead(int headType) {
    return Config::OrderConfigManager::Instance().RandomHeadId(headType);
}

OrderPtr MakeBandedOrder(const std::optional<BandedOrder>& row, SlotType slot) {
    BaseOrderManager& orders = BaseOrderManager::Instance();
    if (!row || orders.IsFinishOrder(row->Id) || orders.HaveOrder(row->Id)) return nullptr;
    ItemPool pool = CreatorCommon::GetAvailableItems(slot, CreatorCommon::Demand::AllOrders);
    constexpr size_t mostItems = 3;  // A fourth would have no place on the order's card.
    std::vector<int> items;
    for (size_t i = 0; i < std::min({row->MinDifficulty.size(), row->MaxDifficulty.size(), mostItems}); ++i)
        if (int item = DrawFromBand(pool, {row->MinDifficulty[i], row->MaxDifficulty[i]}, slot)) items.push_back(item);
    if (items.empty()) return nullptr;
    return orders.GenerateOrder(
        {.id = row->Id,
         .requirements = items,
         .type = static_cast<OrderType>(slot),
         .slot = slot,
         .headId = RandomEventHead(slot == SlotType::WeekReward ? HeadType::Week : HeadType::Event),
         .extraRewards = slot == SlotType::LimitTime ? row->rewards : ResList()});
}

StorageCrazeOrder& SavedCraze() {
    return *SavedHome().crazeOrder;
}

std::optional<CrazeOrderEvent::StageRow> CurrentCrazeStage() {
    for (const CrazeOrderEvent::StageRow& stage : CrazeOrderEvent::Get().StageRows())
        if (stage.Id >= SavedCraze().stage) return stage;
    return std::nullopt;
}

OrderPtr MakeCrazeOrder(const CrazeOrderEvent::OrderRow& row) {
    constexpr SlotType slot = SlotType::CrazeOrder;
    ItemPool pool = CreatorCommon::GetAvailableItems(slot, CreatorCommon::Demand::AllOrders);
    int item = DrawFromBand(pool, {row.MinDifficulty, row.MaxDifficulty}, slot);
    auto stage = CurrentCrazeStage();
    if (!item) return nullptr;
    bool endsStage = stage && stage->OrderNum <= SavedCraze().completeNum + 1;  // other sheets may ask for fewer
    int runningNumber = SavedOrders().onlyId;
    ++SavedOrders().onlyId;
    return BaseOrderManager::Instance().GenerateOrder({.id = runningNumber,
                                                       .requirements = {item},
                                                       .type = OrderType::CrazeOrder,
                                                       .slot = slot,
                                                       .headId = RandomEventHead(HeadType::Event),
                                                       .extraRewards = endsStage ? stage->rewards : ResList(),
                                                       .coinFactor = row.CoinFactor});
}

OrderPtr MakeNextCrazeOrder() {
    for (const CrazeOrderEvent::OrderRow& row : CrazeOrderEvent::Get().OrderRows())
        if (row.Stage == SavedCraze().stage) return MakeCrazeOrder(row);
    return nullptr;
}

}

// ---- Limited time

OrderPtr CreatorLimitTime::TryCreateOrder(const BandedOrder& row) {
    return AnnounceFirst(MakeBandedOrder(row, SlotType::LimitTime));
}

OrderPtr CreatorLimitTime::TryCreateOrder(SlotType, const OrderPtr& finishOrder) {
    LimitTimeOrderEvent& event = LimitTimeOrderEvent::Get();
    if (IsOfType(finishOrder, OrderType::LimitTime) && event.IsRunning() &&
        event.HasOrderRow(std::atoi(finishOrder->orgId.Get().c_str())))
        event.CompleteAllOrder();
    return nullptr;
}

// ---- Order line

OrderPtr CreatorLimitLine::TryCreateOrder(const BandedOrder& row) {
    return AnnounceFirst(MakeBandedOrder(row, SlotType::LimitLine));
}

OrderPtr CreatorLimitLine::TryCreateOrder(SlotType slot, const OrderPtr& finishOrder) {
    LimitOrderLineEvent& event = LimitOrderLineEvent::Get();
    StorageLimitOrderLine& saved = *SavedHome().limitOrderLine;
    OwedOrder next(slot);
    if (!event.IsRunning() || saved.orderId <= 0) return nullptr;
    if (!IsOfType(finishOrder, OrderType::LimitLine))
        return next.IsOwed() ? next.Settle(MakeBandedOrder(event.FindOrderRow(saved.orderId), slot)) : nullptr;
    auto group = event.FindGroup(saved.groupId);
    if (!group) return nullptr;

    auto served = std::ranges::find(group->OrderIds, saved.orderId.Get());
    if (group->OrderIds.end() - served > 1) {
        int id = served[1];
        if (BaseOrderManager::Instance().IsFinishOrder(id) || BaseOrderManager::Instance().HaveOrder(id))
            return nullptr;
        saved.orderId = id;
        ++saved.completeNum;
        event.UpdateJoinTime(id);
        return next.Settle(MakeBandedOrder(event.FindOrderRow(id), slot));
    }
    ++saved.completeNum;
    event.CompleteAllOrder();
    UserData::Instance().AddRes(group->rewards, {Protocol::ITEM_CHANGE_REASON_MAIN_TASK_REWARD});
    event.OpenFinishedWindow();
    return nullptr;
}

// ---- Craze

OrderPtr CreatorCreazeOrder::TryCreateOrder(const CrazeOrderEvent::OrderRow& row) {
    return AnnounceFirst(MakeCrazeOrder(row));
}

OrderPtr CreatorCreazeOrder::TryCreateOrder(SlotType slot, const OrderPtr& finishOrder) {
    CrazeOrderEvent& event = CrazeOrderEvent::Get();
    OwedOrder next(slot);
    if (!event.IsRunning()) return nullptr;
    if (!IsOfType(finishOrder, OrderType::CrazeOrder))
        return next.IsOwed() ? next.Settle(MakeNextCrazeOrder()) : nullptr;
    auto stages = event.StageRows();
    if (stages.empty() || event.OrderRows().empty()) return nullptr;

    StorageCrazeOrder& saved = SavedCraze();
    ++saved.completeNum;
    auto stage = CurrentCrazeStage();  // none if other sheets have fewer of them than are done
    for (; stage && saved.completeNum >= stage->OrderNum; stage = CurrentCrazeStage()) {
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_OREDER_TASK, std::to_string(stage->Id));
        saved.stage = stage->Id + 1;
    }
    if (saved.completeNum < stages.back().OrderNum) return next.Settle(MakeNextCrazeOrder());

    event.CompleteAllOrder();
    BaseOrderManager::AddReward(finishOrder->id, event.FinalRewards());
    event.OpenFinishedWindow();
    return nullptr;
}

// ---- Week reward

OrderPtr CreatorWeekReward::TryCreateOrder(const BandedOrder& row) {
    return AnnounceFirst(MakeBandedOrder(row, SlotType::WeekReward));
}

OrderPtr CreatorWeekReward::TryCreateOrder(SlotType slot, const OrderPtr& finishOrder) {
    WeekRewardEvent& event = WeekRewardEvent::Get();
    OwedOrder next(slot);
    if (!IsOfType(finishOrder, OrderType::WeekReward) && !next.IsOwed()) return nullptr;
    int id = event.CanShowEntrance() ? event.GetCurrentOrderId() : -1;
    if (id == -1 || BaseOrderManager::Instance().IsFinishOrder(id)) {
        next.Forget();
        return nullptr;
    }
    return next.Settle(MakeBandedOrder(event.FindOrderRow(id), slot));
}

}
