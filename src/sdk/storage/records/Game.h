#pragma once
// The third root: every merge board with its bags and reward queue, and what the player has discovered.
// "Server seconds" is the server clock divided by 1000; the board model does all computing on these records.
#include "sdk/storage/StorageAside.h"

namespace Sdk {

// One item in a cell, a bag slot or the reward queue. The board model resets the production fields when it places a new
// item.
class StorageMergeItem : public StorageBase {
public:
    Saved<int> id{"id"};        // -1 is an empty cell
    Saved<int> state{"state"};  // box -1, locked 0, open 1, bubble 2, time 3, slabstone 4, mine 5, hidden 10
    Saved<int> unlockState{"unlockState"};       // the state that a box or hidden cell takes when it opens
    Saved<uint64_t> productTime{"productTime"};  // server seconds of the last output or of the start of the cool-down
    Saved<uint64_t> timProductTime{"timProductTime"};  // server seconds of the last timed output
    Saved<int> productCount{"productCount"};           // outputs of the current charge
    Saved<int> timeProductCount{"timeProductCount"};
    Saved<uint64_t> openTime{"openTime"};           // server seconds at which a bubble appeared
    StorageList<int> productItems{"productItems"};  // produced by a timer and not yet released
    Saved<int> storeMax{"storeMax"};                // outputs still held
    Saved<int> timeStoreMax{"timeStoreMax"};        // timed outputs still held
    Saved<uint64_t> inCdTime{"inCdTime"};           // server seconds at which the refill began
    Saved<int> bubbleType{"bubbleType"};
    Saved<int> bubbleDiscount{"bubbleDiscount"};
    Saved<uint64_t> activeTime{"activeTime"};  // server seconds
    Saved<bool> isPause{"isPause"};
    Saved<int> pauseCDTime{"pauseCDTime"};                           // seconds left on the paused timer
    StorageDictionary<int, int> dropIntervalDic{"dropIntervalDic"};  // outputs since this output id last dropped
    Saved<int> playRvNum{"playRvNum"};                               // videos watched in this cool-down
    Saved<int> productWheel{"productWheel"};                         // completed rounds through the preset outputs
    Saved<int> boosterFactor{"boosterFactor"};
    Saved<uint64_t> bsRefreshTime{"bsRefreshTime"};                // server milliseconds
    Saved<int> bsIndex{"bsIndex"};                                 // position in the list of alternating cool-downs
    StorageDictionary<int, int> eatBuildingDic{"eatBuildingDic"};  // eaten items by id
    Saved<std::string> userInfo{"userInfo"};                       // free text of the feature that placed the item
    Saved<int> uniqueId{"uniqueId"};                               // kept for old saves
    StorageList<int> replaceItems{"replaceItems"};                 // revealed one after another by tools
    Saved<int> mineIndex{"mineIndex"};                             // how many of `replaceItems` are revealed
};

// One merge board. Its cells lie row by row: column x of row y is `items[x + y * width]`.
class StorageMergeBoard : public StorageBase {
public:
    Saved<int> width{"width"};
    Saved<int> height{"height"};
    StorageList<StorageMergeItem> items{"items"};
    StorageList<StorageMergeItem> bags{"bags"};
    Saved<int> bagCapacity{"bagCapacity"};                   // open slots
    StorageList<StorageMergeItem> rewards{"rewards"};        // wait for a free cell; the first entry leaves first
    StorageDictionary<int, int> mergeCounts{"mergeCounts"};  // merges by item id
    Saved<int> mergeCount{"mergeCount"};
    Saved<int> finishTaskCount{"finishTaskCount"};
    Saved<int> decoCount{"decoCount"};
    StorageDictionary<int, int> lineProducts{"lineProducts"};  // outputs by merge line
    StorageList<StorageMergeItem> vipBags{"vipBags"};
    Saved<int> todayBubbleCount{"todayBubbleCount"};
    Saved<uint64_t> lastProductBubbleTime{"lastProductBubbleTime"};  // server seconds
    StorageDictionary<int, int> todayBubbleInfo{"todayBubbleInfo"};  // by item id
    StorageList<StorageMergeItem> buildingBags{"buildingBags"};
    Saved<int> buildingBagCapacity{"buildingBagCapacity"};        // open slots; below 1 until first used
    Saved<int64_t> unlimtProductEndTime{"unlimtProductEndTime"};  // server milliseconds
    Record<StorageAside<StorageMergeItem>> unknownItems{"unknownItems"};
};

// What the player has discovered, on all boards together.
class StorageMergeUnlockItem : public StorageBase {
public:
    StorageList<int> unlockIds{"unlockIds"};                 // items seen, each once
    StorageList<int> unlockLines{"unlockLines"};             // merge lines seen, each once
    StorageList<int> galleryAwarded{"galleryAwarded"};       // items whose collection reward was taken
    StorageDictionary<int, int> gainItemIds{"gainItemIds"};  // items owned in the open state; key and value are the id
};

// The daily counters of the mystery gift.
class StorageMysteryGift : public StorageBase {
public:
    Saved<int> mysteryGiftShowCount{"mysteryGiftShowCount"};          // today
    Saved<int> mysteryGiftGetCount{"mysteryGiftGetCount"};            // today
    Saved<int64_t> mySteryLastShowTime{"mySteryLastShowTime"};        // server milliseconds
    Saved<int> mysteryGiftCompTaskCount{"mysteryGiftCompTaskCount"};  // orders completed since it was last shown
};

// The root itself.
class StorageGame : public StorageBase {
public:
    StorageDictionary<int, StorageMergeBoard> mergeBoards{"mergeBoards"};  // by board id, 0 is the main board
    Record<StorageMergeUnlockItem> mergeUnlockItem{"mergeUnlockItem"};
    Record<StorageMysteryGift> mysteryGift{"mysteryGift"};
};

StorageGame& SavedGame();

}
