// Turns a creator's choice of items into an open order with its id, customer and price.
#include <algorithm>
#include <cmath>

#include "config/order/OrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/model/OrderEvents.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

int PlainPrice(const std::vector<int>& items) {
    int sum = 0;
    for (int id : items) sum += Config::OrderConfigManager::Instance().GetOrderItemPrice(id);
    return sum;
}

int PriceOf(const OrderRequest& request) {
    const Config::OrderCommon* rules = Config::OrderConfigManager::Instance().GetOrderCommonConfig();
    bool isReduced = rules && ExperenceModel::Instance().GetLevel() >= rules->Unlock;
    int price = isReduced ? BaseOrderManager::GetTotalPrice(request.requirements) : PlainPrice(request.requirements);
    if (request.coinFactor < 1) return price;
    return std::max(1, static_cast<int>(static_cast<float>(request.coinFactor) / 100.f * static_cast<float>(price)));
}

ResList RewardsOf(const OrderRequest& request) {
    ResList rewards = request.rewards;
    if (rewards.empty()) rewards.push_back({UserData::Coin, PriceOf(request)});
    if (request.slot != SlotType::WeekReward) return rewards;
    for (ResData& reward : rewards)
        if (reward.id == UserData::Coin || reward.id == UserData::RecoverCoinStar)
            reward.count =
                static_cast<int>(std::ceil(WeekRewardEvent::Get().GetCoefficient() * static_cast<float>(reward.count)));
    return rewards;
}

void StoreRewards(const ResList& rewards, StorageList<int>& ids, StorageList<int>& counts) {
    for (const ResData& reward : rewards) {
        ids.Add(reward.id);
        counts.Add(reward.count);
    }
}

void ReportNewOrder(const StorageOrderItem& order) {
    std::string items;
    for (size_t i = 0; i < order.needItemIds.Count(); ++i)
        items += Format("{0}:{1} ", order.needItemIds[i], order.needItemNums[i]);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEW_APPEAR_TASK,
                                            Format("{0}_{1}", order.id.Get(), order.type.Get()), items);
}

}

int BaseOrderManager::RandomFreeHead() {
    std::vector<int> waiting;
    for (const OrderPtr& order : CurrentOrders()) waiting.push_back(order->headId);
    return Config::OrderConfigManager::Instance().RandomHeadId(HeadType::Neighbour, waiting);
}

OrderPtr BaseOrderManager::GenerateOrder(const OrderRequest& request) {
    auto order = std::make_shared<StorageOrderItem>();
    int number = ++SavedOrders().onlyId;
    order->id = Format("Key_{0}_{1}", number, request.id >= 0 ? request.id : number);
    order->headId = request.headId > 0 ? request.headId : RandomFreeHead();
    order->type = request.type;
    order->slot = request.slot;
    if (request.id > 0) order->orgId = std::to_string(request.id);
    for (int id : request.requirements) {
        if (id < 1) continue;
        order->needItemIds.Add(id);
        order->needItemNums.Add(1);
    }
    StoreRewards(request.extraRewards, order->extraRewardIds, order->extraRewardNums);
    StoreRewards(RewardsOf(request), order->rewardIds, order->rewardNums);
    SavedOrders().orders.Add(order);
    ReportNewOrder(*order);
    return order;
}

int BaseOrderManager::GetTotalPrice(const std::vector<int>& requirements) {
    int sum = PlainPrice(requirements);
    const Config::OrderCommon* rules = Config::OrderConfigManager::Instance().GetOrderCommonConfig();
    if (!rules || CurrentOrders().IsEmpty()) return sum;

    std::set<int> lines, producers;
    bool hasSameMergeLine = false, hasSameBuilding = false;
    for (int id : requirements) {
        const TableMergeItem* row = RowOf(id);
        if (!row) continue;
        if (!lines.insert(row->in_line).second) hasSameMergeLine = true;
        if (!row->re_line.empty() && !producers.insert(row->re_line[0]).second) hasSameBuilding = true;
    }
    for (const OrderPtr& order : CurrentOrders())
        for (int id : order->needItemIds) {
            const TableMergeItem* row = RowOf(id);
            if (!row) continue;
            if (lines.contains(row->in_line)) hasSameMergeLine = true;
            if (!row->re_line.empty() && producers.contains(row->re_line[0])) hasSameBuilding = true;
        }

    if (hasSameMergeLine) return std::max(sum * rules->MinSameLine / 100, sum - rules->PriceReduce);
    if (hasSameBuilding) return std::max(sum * rules->MinSameBuild / 100, sum - rules->PriceReduceSameBuild);
    return sum;
}

}
