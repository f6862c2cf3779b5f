#include "game/orders/model/OrderValue.h"

#include "config/order/OrderConfigManager.h"
#include "game/economy/UserData.h"
#include "sdk/storage/records/Order.h"

namespace Game {

using Config::OrderConfigManager;

int CommonUtils::GetTaskValue(const StorageOrderItem* taskItem) {
    if (!taskItem) return 0;
    for (size_t i = 0; i < taskItem->rewardIds.Count(); ++i) {
        int id = taskItem->rewardIds[i];
        if (id != UserData::Coin && id != UserData::RecoverCoinStar) continue;
        if (i < taskItem->rewardNums.Count() && taskItem->rewardNums[i] != 0) return taskItem->rewardNums[i];
        break;
    }
    int value = 0;
    for (int id : taskItem->needItemIds) value += OrderConfigManager::Instance().GetOrderItemPrice(id);
    return value;
}

int CommonUtils::GetTaskGetDifficulty(const StorageOrderItem* taskItem) {
    int difficulty = 0;
    if (taskItem)
        for (int id : taskItem->needItemIds) difficulty += OrderConfigManager::Instance().GetOrderItemDifficulty(id);
    return difficulty;
}

}
