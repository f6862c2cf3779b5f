#pragma once
// The six editions of the summer watermelon event. They grew from one another, and so did their records.
// Times are server milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// What every edition saves.
class StorageWatermelonBase : public StorageBase {
public:
    Saved<bool> isStart{"isStart"};                                    // the start window has been shown
    Saved<int> maxUnlockLevel{"maxUnlockLevel"};                       // highest melon made
    StorageList<int> unSetRewards{"unSetRewards"};                     // rewards that found no free cell
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};  // still to be paid after the end, by item
    StorageList<int> unSetItems{"unSetItems"};                         // wait to be placed on the board
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    // how often each package was bought, by its Id
    StorageDictionary<int, int> buyPackageShopIdDictionary{"buyPackageShopIdDictionary"};
    Saved<int> dayProductCount{"dayProductCount"};  // first edition only
    Saved<int> dayId{"dayId"};                      // server day of `dayProductCount`
    // whether a package is offered at all, decided once
    StorageDictionary<int, bool> packageEnableStateDictionary{"packageEnableStateDictionary"};
    Saved<bool> isShowEnd{"isShowEnd"};

protected:
    StorageWatermelonBase() = default;
};

// The first edition: one board, fed by producers of the main board.
class StorageSummerWatermelon : public StorageWatermelonBase {
public:
};

// What every later edition saves as well.
class StorageWatermelonBoards : public StorageWatermelonBase {
public:
    Saved<bool> isOpenBigBoard{"isOpenBigBoard"};
    StorageDictionary<int, bool> claimedFirstRwards{"claimedFirstRwards"};  // items whose first-time reward is paid
    StorageList<int> mergeItems{"mergeItems"};                 // the event's own items, never paid out at the end
    Saved<int64_t> giftBuyTime{"giftBuyTime"};                 // first package of the day
    Saved<int> giftBuyNum{"giftBuyNum"};                       // packages on that day
    Saved<int> oneByOneIndex{"oneByOneIndex"};                 // 1: the free step of a bought pair is due
    Saved<int> oneByOnePackage{"oneByOnePackage"};             // that pair
    StorageDictionary<int, int> oneByOneGift{"oneByOneGift"};  // and what the step brings
    Saved<bool> isABTest{"isABTest"};                          // plays the other gift packages
    StorageList<int> noRecycleItems{"noRecycleItems"};         // never paid out at the end either

protected:
    StorageWatermelonBoards() = default;
};

// Editions two, three and five: a small and a big board.
class StorageSummerWatermelonTwo : public StorageWatermelonBoards {
public:
    Saved<int> biMaxMergeItemLevel{"biMaxMergeItemLevel"};  // highest level reported
};

// Editions four and six: a long board that scrolls as levels are gained.
class StorageSummerWatermelonFour : public StorageWatermelonBoards {
public:
    Saved<int> hoe{"hoe"};  // tools that scroll the board
    Saved<int64_t> exp{"exp"};
    Saved<int> level{"level"};                                                // 0 reads as 1
    StorageDictionary<int, bool> claimedStageRewards{"claimedStageRewards"};  // paid
    Saved<int> mergeBoardOffect{"mergeBoardOffect"};                          // rows scrolled
    StorageDictionary<int, bool> mergeLineRwards{"mergeLineRwards"};          // paid
    Saved<bool> isClaimFinalReward{"isClaimFinalReward"};
    Saved<int> biMaxMergeItemLevel{"biMaxMergeItemLevel"};  // highest level reported
};

using StorageSummerWatermelonSix = StorageSummerWatermelonFour;

}
