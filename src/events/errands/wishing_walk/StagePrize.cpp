// Draws what lies behind a gate: lower items of the lines that open orders still lack.
#include <algorithm>

#include "common/random/Choice.h"
#include "config/order/OrderConfigManager.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

int PriceOf(int item) {
    return Config::OrderConfigManager::Instance().GetOrderItemPrice(item);
}

using Kind = StarJourneyModel::StarJourneyTaskType;

Kind KindOf(const StorageOrderItem& order) {
    switch (TypeOfOrder(order)) {
        case OrderType::Random5: return Kind::DifficultTask;
        case OrderType::Random2:
        case OrderType::Random3:
        case OrderType::Random4: return Kind::MiddleDifficultTask;
        default: return Kind::OtherTask;
    }
}

const std::vector<int>& BandFor(const StarJourneyModel::Stage& stage, Kind kind) {
    if (kind == Kind::DifficultTask) return stage.Random5OrderRange;
    return kind == Kind::MiddleDifficultTask ? stage.Random4OrderRange : stage.RandomOtherOrderRange;
}

// The orders that the player can serve, or all of them if there is none.
OrderList OrdersInSight() {
    OrderList servable = BaseOrderManager::ServableOrders();
    return servable.empty() ? BaseOrderManager::CurrentOrders().Copy() : servable;
}

// Those that still wait for something, or all of them if none does.
OrderList WaitingOrders() {
    const BaseOrderManager& orders = BaseOrderManager::Instance();
    OrderList all = OrdersInSight(), waiting = all;
    std::erase_if(waiting, [&](const OrderPtr& order) { return orders.HasAllItems(*order); });
    return waiting.empty() ? all : waiting;
}

int DrawNumber(const std::vector<int>& numbers, const std::vector<int>& weights) {
    return numbers[static_cast<size_t>(IListExtensions::RandomIndexByWeight(weights))];
}

// Returns a cheaper item of the same line, in the band if there is one.
int DrawBelow(int wanted, const std::vector<int>& band) {
    const TableMergeItem* row = RowOf(wanted);
    const TableMergeLine* line = row ? Config::GameConfigManager::GetMergeLine(row->in_line) : nullptr;
    if (!line || line->output.empty()) return 0;
    std::vector<int> cheaper, fitting;
    for (int item : line->output) {
        if (PriceOf(item) >= PriceOf(wanted)) continue;
        cheaper.push_back(item);
        if (PriceOf(item) >= band[0] && PriceOf(item) <= band[1]) fitting.push_back(item);
    }
    if (cheaper.empty()) return line->output[0];
    return IListExtensions::RandomPickOne(fitting.empty() ? cheaper : fitting);
}

}

std::vector<int> StarJourneyModel::RandomCreateMergeItem(const Stage& stage) {
    std::vector<int> items;
    int total = DrawNumber(stage.ItemNum, stage.ItemWeight);
    auto create = [&](int most, StarJourneyTaskType type) {
        CreateReward(stage, std::min(total - static_cast<int>(items.size()), most), type, items);
    };
    int hard = DrawNumber(stage.Random5OrderNum, stage.Random5OrderWeight);
    int middle = DrawNumber(stage.Random4OrderNum, stage.Random4OrderWeight);
    int other = DrawNumber(stage.RandomOtherOrderNum, stage.RandomOtherOrderWeight);
    create(hard, DifficultTask);
    create(middle, MiddleDifficultTask);
    create(other, OtherTask);
    create(total, All);
    return items;
}

void StarJourneyModel::CreateReward(const Stage& stage, int rewardNum, StarJourneyTaskType taskType,
                                    std::vector<int>& items) {
    OrderList orders = WaitingOrders();
    std::erase_if(orders, [taskType](const OrderPtr& order) {
        bool isOther = taskType == OtherTask && TypeOfOrder(*order) != OrderType::Random1;
        return isOther || (taskType != All && KindOf(*order) != taskType);
    });
    for (int i = 0; i < rewardNum && !orders.empty(); ++i) {
        const OrderPtr order = IListExtensions::RandomPickOne(orders);
        std::vector<int> missing;
        for (const auto& [id, need] : BaseOrderManager::GetOrderRequirementMap(*order)) {
            BaseOrderManager::Stock stock = BaseOrderManager::CountStock(id);
            if (taskType == All || stock.onBoard + stock.inBags < need) missing.push_back(id);
        }
        if (missing.empty()) continue;
        if (int item = DrawBelow(IListExtensions::RandomPickOne(missing), BandFor(stage, KindOf(*order))))
            items.push_back(item);
    }
}

bool StarJourneyModel::IsOfUse(int item) {
    const TableMergeItem* row = RowOf(item);
    auto leadsTo = [&](int wanted) {
        const TableMergeItem* goal = RowOf(wanted);
        return row && goal && row->in_line == goal->in_line && (row->level < goal->level || row->level == 1);
    };
    return std::ranges::any_of(OrdersInSight(),
                               [&](const OrderPtr& order) { return std::ranges::any_of(order->needItemIds, leadsTo); });
}

}
