#pragma once
// One season of a battle pass. All five passes use these records. Times are server milliseconds unless a line says
// otherwise.
#include "sdk/storage/Record.h"

namespace Sdk {

// One reward level, copied from the tables when the season began.
class StorageBattlePassRewardConfig : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<bool> isNormalGet{"isNormalGet"};
    Saved<bool> isPurchaseGet{"isPurchaseGet"};
    StorageList<int> getRewardIndex{"getRewardIndex"};  // kept for old saves
    StorageList<int> purchaseRewardIds{"purchaseRewardIds"};
    StorageList<int> purchaseRewardCounts{"purchaseRewardCounts"};
    StorageList<int> normalRewardIds{"normalRewardIds"};
    StorageList<int> normalRewardCounts{"normalRewardCounts"};
    Saved<int> unlockScore{"unlockScore"};  // total score at which the level is reached
};

// One task.
class StorageBattlePassTaskInfo : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<int> totalNum{"totalNum"};
    Saved<bool> isComplete{"isComplete"};
    Saved<int> completeNum{"completeNum"};
    Saved<bool> isShow{"isShow"};  // shown as completed
};

// A group of tasks in display order.
class StorageBattlePassTaskData : public StorageBase {
public:
    StorageList<StorageBattlePassTaskInfo> taskInfos{"taskInfos"};
};

// The tasks that earn score, drawn anew each UTC day.
class StorageBattlePassTask : public StorageBase {
public:
    Saved<int64_t> refreshTime{"refreshTime"};                   // server seconds, the UTC midnight of the next draw
    Saved<int64_t> getRewardTime{"getRewardTime"};               // server seconds, the draw settled last
    StorageDictionary<int, int> completeDatas{"completeDatas"};  // completions not yet settled, by task
    Saved<int> completeScore{"completeScore"};                   // what they are worth; 0 in older saves
    Record<StorageBattlePassTaskData> dailyTask{"dailyTask"};
    Record<StorageBattlePassTaskData> challengeTask{"challengeTask"};
    Record<StorageBattlePassTaskData> fixationTask{"fixationTask"};
};

// The season itself. Above its last level come loop rewards without end.
class StorageBattlePass : public StorageBase {
public:
    Saved<int> activityScore{"activityScore"};
    Saved<int> buyType{"buyType"};  // tier bought; 0 is none, 2 the ultimate one
    Saved<bool> isShowStart{"isShowStart"};
    Saved<bool> isPurchase{"isPurchase"};          // the paid track is bought
    Saved<bool> isGoldPurchase{"isGoldPurchase"};  // a tier with extra score is bought
    Saved<bool> isUltimatePurchase{"isUltimatePurchase"};
    Saved<bool> manualEnd{"manualEnd"};  // ended by the server
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<bool> isGetAllReward{"isGetAllReward"};  // settled; removed at the next check
    Saved<int> shopId{"shopId"};                   // second pass only
    Saved<int> scoreMultiple{"scoreMultiple"};     // bonus in per cent
    Saved<int64_t> purchaseTime{"purchaseTime"};   // of the first purchase
    StorageList<StorageBattlePassRewardConfig> reward{"reward"};
    Saved<int> noProductCount{"noProductCount"};  // kept for old saves
    Record<StorageBattlePassTask> battlePassTask{"battlePassTask"};
    Saved<bool> isBuyDays{"isBuyDays"};                   // kept for old saves
    Saved<int64_t> extraDaysBuyTime{"extraDaysBuyTime"};  // kept for old saves
    Saved<int> purchasePopCount{"purchasePopCount"};
    Saved<bool> isShowEnd{"isShowEnd"};
    Saved<int> loopRewardScore{"loopRewardScore"};      // score between two loop rewards
    StorageList<int> loopRewardList{"loopRewardList"};  // rows in the order in which they are given
    Saved<int> loopRewardCollectTimes{"loopRewardCollectTimes"};
    Saved<std::string> loopRewardConfigToJson{"loopRewardConfigToJson"};  // the rows as they were when the season began
    Saved<int> startLevel{"startLevel"};                                  // the player's level when the season began
};

}
