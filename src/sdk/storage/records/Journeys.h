#pragma once
// The star journey, the colouring event and the butterfly workshop. Times are server milliseconds unless a line says
// otherwise.
#include "sdk/storage/records/Shop.h"

namespace Sdk {

// The star journey. While an ended journey owes a reward it goes on from the configuration kept here.
class StorageStarJourney : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int> stage{"stage"};      // from 0
    Saved<int> starNum{"starNum"};  // toward the current stage
    Saved<int> starTotalNum{"starTotalNum"};
    Saved<int> groupId{"groupId"};            // kept for old saves
    StorageList<int> rewardId{"rewardId"};    // items of the current stage reward
    StorageList<int> rewardNum{"rewardNum"};  // kept for old saves
    Saved<int> rewardTotalNum{"rewardTotalNum"};
    Saved<bool> isGetEndReward{"isGetEndReward"};  // the stars cover the current stage; after the end: a reward is owed
    Saved<std::string> configJson{"configJson"};   // kept for old saves
    StorageDictionary<int, int> taskCompletedNumDic{"taskCompletedNumDic"};  // in this stage, by kind of order
    StorageDictionary<std::string, int> taskStarNumDic{"taskStarNumDic"};    // stars by order id
    Saved<int> startActivityLevel{"startActivityLevel"};                     // the player's level when it began
    // stars of discounted orders, by order id
    StorageDictionary<std::string, int> taskDiscountShowDic{"taskDiscountShowDic"};
    StorageDictionary<int, int> taskDiscountBuyDic{"taskDiscountBuyDic"};  // discounted orders completed, by stars
    StorageList<std::string> buyOrderList{"buyOrderList"};                 // orders completed in this stage
};

// One picture to colour.
class StorageMomentsLightPic : public StorageBase {
public:
    Saved<int> step{"step"};  // steps coloured
    Saved<bool> isUnlock{"isUnlock"};
    Saved<bool> isPlayUnlockAni{"isPlayUnlockAni"};
    Saved<int> prize{"prize"};  // 1 is still to come, 2 has been paid; older saves do not tell
};

// The colouring event.
class StorageMomentsLight : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};  // 0 never ends
    Saved<int> brush{"brush"};
    StorageDictionary<int, StorageMomentsLightPic> picStatusDic{"picStatusDic"};  // by picture
    StorageList<StorageStoreItem> dailyItems{"dailyItems"};
    StorageDictionary<int, int> bundleBuyDic{"bundleBuyDic"};  // bought, by bundle
    Saved<int64_t> refreshTime{"refreshTime"};                 // server seconds
    Saved<int> taskIndex{"taskIndex"};                         // past the end the last task repeats
    Saved<int> exp{"exp"};                                     // toward the next brush
    Saved<int> spareBrush{"spareBrush"};                       // for the next run, in old saves
};

// The butterfly workshop of one activity.
class StorageButterflyWorkShop : public StorageBase {
public:
    Saved<bool> isStart{"isStart"};
    StorageDictionary<int, int> collectRewards{"collectRewards"};  // kept for old saves
    StorageList<int> unSetItems{"unSetItems"};                     // wait to be placed on the board
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int> dayProductCount{"dayProductCount"};
    Saved<int> dayId{"dayId"};                    // server day of `dayProductCount`
    Saved<int> maxUnlockLevel{"maxUnlockLevel"};  // position in the reward order of this round
    Saved<int> level{"level"};                    // rounds completed
    StorageList<int> claimedItem{"claimedItem"};  // slots paid this round, from 1
    Saved<int> randomLine{"randomLine"};          // reward order of this round; 0 is not drawn
    Saved<int> stage{"stage"};                    // prizes received
    Saved<int> stageStore{"stageStore"};          // toward the next prize
    Saved<bool> isShowEnd{"isShowEnd"};
};

}
