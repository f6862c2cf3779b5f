#pragma once
// The fourth root: the customer orders on the strip and the bookkeeping of those who create them; also the two order
// events that put their own orders there. Times are server milliseconds unless a line says otherwise.
#include "sdk/storage/StorageAside.h"

namespace Sdk {

// One order. Needs and rewards are pairs of parallel lists.
class StorageOrderItem : public StorageBase {
public:
    Saved<std::string> id{"id"};        // "Key_" running number "_" table id
    Saved<std::string> orgId{"orgId"};  // table id; empty for free orders
    Saved<int> slot{"slot"};
    Saved<int> headId{"headId"};
    Saved<int> type{"type"};
    StorageList<int> needItemIds{"needItemIds"};
    StorageList<int> needItemNums{"needItemNums"};  // always 1: an item needed twice stands twice
    StorageList<int> rewardIds{"rewardIds"};
    StorageList<int> rewardNums{"rewardNums"};
    StorageList<int> extraRewardIds{"extraRewardIds"};
    StorageList<int> extraRewardNums{"extraRewardNums"};
};

// The root itself.
class StorageOrder : public StorageBase {
public:
    Saved<int> onlyId{"onlyId"};      // running number of the last order
    Saved<int> fixIndex{"fixIndex"};  // position in the fixed sequence
    // by creator: 0 no wait, above 0 server seconds at which the wait began, -1 the next check passes
    StorageDictionary<std::string, int64_t> orderRefreshTime{"orderRefreshTime"};
    StorageDictionary<int, StorageOrderItem> lastFinishOrder{"lastFinishOrder"};  // by slot
    Saved<int> finishOrderCount{"finishOrderCount"};
    StorageDictionary<std::string, std::string> finishOrderIds{"finishOrderIds"};  // table ids; key and value are equal
    StorageList<StorageOrderItem> orders{"orders"};                                // on the strip, in order of creation
    Record<StorageAside<StorageOrderItem>> unknownOrders{"unknownOrders"};         // that ask for unknown items
};

// The event that offers one order for a limited time.
class StorageLimitTimeOrder : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int64_t> joinStartTime{"joinStartTime"};
    Saved<int64_t> joinEndTime{"joinEndTime"};      // 0 once the order is completed
    Saved<std::string> orderConfig{"orderConfig"};  // kept for old saves
    Saved<int> orderId{"orderId"};                  // on the strip now; 0 is none
};

// The event that offers a group of orders one after another.
class StorageLimitOrderLine : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int64_t> joinStartTime{"joinStartTime"};  // when the current order was offered
    Saved<int64_t> joinEndTime{"joinEndTime"};      // 0 once the line is completed
    Saved<std::string> orderConfig{"orderConfig"};  // kept for old saves
    Saved<int> orderId{"orderId"};                  // on the strip now; 0 is none
    Saved<int> animNum{"animNum"};                  // completions already shown
    Saved<int> completeNum{"completeNum"};
    Saved<int> groupId{"groupId"};
    Saved<int> userGroup{"userGroup"};          // selects the groups that may be offered
    Saved<int64_t> toldEndTime{"toldEndTime"};  // the deadline after which the goodbye was said
};

StorageOrder& SavedOrders();

}
