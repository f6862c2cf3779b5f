#pragma once
// Small records of the game's own helpers: cool-downs, tutorial, red dots, story, energy purchases.
#include "sdk/storage/Record.h"

namespace Sdk {

// Named cool-downs: some last until the day is over, some for a length of time.
class StorageCoolTime : public StorageBase {
public:
    // start of those that last until midnight, device milliseconds
    StorageDictionary<std::string, int64_t> otherDay{"otherDay"};
    StorageDictionary<std::string, int64_t> lossTime{"lossTime"};          // start of the others, device milliseconds
    StorageDictionary<std::string, int64_t> intervalTime{"intervalTime"};  // their length in milliseconds
};

// Finished tutorial steps.
class StorageGuide : public StorageBase {
public:
    StorageDictionary<std::string, std::string> guideFinished{"guideFinished"};        // key and value are the step
    StorageDictionary<std::string, std::string> glrGuideFinished{"glrGuideFinished"};  // kept for old saves
};

// The red dots of one panel.
class StorageRedPoint : public StorageBase {
public:
    StorageDictionary<int, bool> redPointData{"redPointData"};                    // by tab
    StorageDictionary<std::string, bool> redPointChildData{"redPointChildData"};  // by name of the tab and item id
};

// What an event has paid after its end, and the player has not been told yet.
class StorageUntoldPrize : public StorageBase {
public:
    Saved<std::string> event{"event"};  // its key
    Saved<int64_t> endTime{"endTime"};  // of the run
    Saved<int> id{"id"};
    Saved<int> count{"count"};
};

// Story dialogues.
class StorageStory : public StorageBase {
public:
    StorageList<int> finishedDialog{"finishedDialog"};  // in order
    StorageList<int> owedDialog{"owedDialog"};          // the player has earned these, but has not seen them yet
    // by first step: 0, or the last digit of the step at which the player skipped
    StorageDictionary<int, int> skipInfoDic{"skipInfoDic"};
    Saved<int> oldUserRoomID{"oldUserRoomID"};  // where an older player's story limit applies; -1 for new players
};

// For each of the last seven days with a purchase, the highest price paid for energy: two parallel lists.
class StorageDiamond : public StorageBase {
public:
    StorageList<int64_t> recordTime{"recordTime"};  // server milliseconds
    StorageList<int> consumeDiamondNum{"consumeDiamondNum"};
};

}
