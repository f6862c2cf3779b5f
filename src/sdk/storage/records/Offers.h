#pragma once
// Purchase offers and small boosts that the server schedules. Each record serves one event after another; its id or key
// tells which one its values belong to. Times are server milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// The one-or-all deal; both of its copies use this record.
class StorageThreeGift : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isPurchase{"isPurchase"};  // in this event
    Saved<int> groupId{"groupId"};
};

// A chain in which a paid step unlocks free ones; all four chains use this record.
class StorageOneAndOne : public StorageBase {
public:
    Saved<std::string> activityKey{"activityKey"};  // event key
    Saved<int> groupId{"groupId"};
    Saved<int> index{"index"};  // next step
    Saved<int64_t> endTime{"endTime"};
    // counts by reward, of the free steps behind a paid one that have not been taken
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};
};

// The paid seven-day sign-in with its weekly orders. A bought week may outlast the event and then runs from the
// configuration kept here.
class StorageWeekReward : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int64_t> joinTime{"joinTime"};
    Saved<int64_t> joinEndTime{"joinEndTime"};
    Saved<bool> isJoin{"isJoin"};
    Saved<bool> isBuy{"isBuy"};
    Saved<bool> isReBuy{"isReBuy"};
    StorageList<int> getRewards{"getRewards"};    // days whose reward was taken
    Saved<int> currentOrderId{"currentOrderId"};  // on the strip now; 0 is none
    Saved<int> currentOrderConfigId{"currentOrderConfigId"};
    Saved<int64_t> orderStartCDTime{"orderStartCDTime"};          // no new group of orders before then
    Saved<int> completeOrderNum{"completeOrderNum"};              // kept for old saves
    Saved<int> totalCompletedOrderNum{"totalCompletedOrderNum"};  // kept for old saves
    Saved<std::string> weekRewardConfigs{"weekRewardConfigs"};    // the event's configuration as it arrived
    Saved<int> groupId{"groupId"};
};

// The lottery whose spins are unlocked by purchases.
class StorageRechargeLottery : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int> groupId{"groupId"};
    Saved<int> curGroupIndex{"curGroupIndex"};
    Saved<int> curRechargeIndex{"curRechargeIndex"};
    StorageList<int> curGetRewardIndex{"curGetRewardIndex"};  // won in the current group
    Saved<bool> isShowEnd{"isShowEnd"};                       // kept for old saves
    Saved<bool> curRechargeCanSpin{"curRechargeCanSpin"};
    Saved<int> totalSpinCount{"totalSpinCount"};
    Saved<int> adGroup{"adGroup"};  // the lottery is open while this is 1
};

// Cheaper bubbles on the board.
class StorageBubbleSale : public StorageBase {
public:
    Saved<bool> isShowStart{"isShowStart"};  // discounts apply from then on
    Saved<std::string> activityId{"activityId"};
};

// The event that raises the energy multiplier to eight.
class StorageEightFoldEnergy : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<bool> isStart{"isStart"};
    Saved<bool> isInitGroup{"isInitGroup"};  // `groupId` has been chosen
    Saved<int> groupId{"groupId"};
};

}
