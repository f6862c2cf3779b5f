#include "events/orders/limittime/LimitTimeOrderModel.h"

#include <algorithm>

#include "events/orders/limittime/LimitTimeOrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/orders/creators/EventCreators.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::LimitTimeOrderConfigManager& Sheets() {
    return Config::LimitTimeOrderConfigManager::Instance();
}

// Returns the first row of the lowest level that is not below the player's, or of the highest level.
const Config::LimitTimeOrderConfig& RowForLevel(int level) {
    const auto& rows = Sheets().LimitTimeOrderConfigList;
    level = std::min<int>(level, rows[rows.Count() - 1].Level);
    return *std::ranges::find_if(rows, [level](const auto& row) { return row.Level >= level; });
}

}

LimitTimeOrderModel::LimitTimeOrderModel()
    : TimedOrderModel({.key = "hot_order",
                       .type = "OPS_EVENT_TYPE_LIMIT_TIME_ORDER",
                       .unlock = FuncUnlockType::LimitTimeOrder,
                       .loadSheets = LoadSheets<Config::LimitTimeOrderConfigManager>},
                      &StorageHome::limitTimeOrder, OrderType::LimitTime) {}

OrderPtr LimitTimeOrderModel::OpenOrder() const {
    const OrderList open = OpenOrders();
    return open.empty() ? nullptr : open.front();
}

int64_t LimitTimeOrderModel::GetOpenDuration() const {
    return Sheets().LimitTimeOrderSettingList[0].OpenTime * Minute;
}

void LimitTimeOrderModel::FollowSheets() {
    const Config::LimitTimeOrderConfig* row = Sheets().LimitTimeOrderConfigList.Find(OrderId());
    const OrderPtr order = OpenOrder();
    if (row && order) Promise(*order, ResData::FromLists(row->RewardIds, row->RewardNums));
}

bool LimitTimeOrderModel::TryJoin() {
    if (!IsRunning() || !MayJoinFor(Sheets().LimitTimeOrderSettingList[0].OpenTime)) return false;
    const Config::LimitTimeOrderConfig& row = RowForLevel(ExperenceModel::Instance().GetLevel());

    ForgetFinishedOrders();
    if (!CreatorLimitTime::TryCreateOrder(
            {row.Id, row.MinDifficulty, row.MaxDifficulty, ResData::FromLists(row.RewardIds, row.RewardNums)}))
        return false;
    Storage().orderId = row.Id;
    Storage().isJoin = true;
    StartDeadline(Sheets().LimitTimeOrderSettingList[0].OpenTime);
    return true;
}

bool LimitTimeOrderModel::CanShowJoin() {
    if (!TryJoin()) return false;
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupLimitedTimeOrder);
    return true;
}

void LimitTimeOrderModel::ForgetFinishedOrders() {
    for (const Config::LimitTimeOrderConfig& row : Sheets().LimitTimeOrderConfigList)
        BaseOrderManager::Instance().TryRemoveFinishOrderId(row.Id);
}

}
