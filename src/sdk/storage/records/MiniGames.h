#pragma once
// The side games: the tower climb, the cleaning game and the newcomer rooms. Times are server milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// An amount of one resource.
class StorageResData : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<int> count{"count"};
};

// The tower climb. The four caches hold one entry for each window of the current level.
class StorageClimbTower : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};  // kept for old saves
    Saved<int64_t> refreshTime{"refreshTime"};    // last daily refresh
    Saved<int> payLevel{"payLevel"};              // configuration group
    Saved<bool> isEnter{"isEnter"};
    Saved<int> levelId{"levelId"};  // 0 is not chosen
    Saved<int> stage{"stage"};
    Saved<int> state{"state"};                              // 0 playing, 1 failed, 2 finished
    Saved<bool> hasReborn{"hasReborn"};                     // kept for old saves
    Saved<bool> isPay{"isPay"};                             // climbs the paid levels
    Saved<bool> isPayLevel{"isPayLevel"};                   // a paid run is under way
    StorageList<StorageResData> rewards{"rewards"};         // gathered in this run
    Saved<int> freeTimes{"freeTimes"};                      // runs left today
    Saved<int> payTimes{"payTimes"};                        // runs left today
    Saved<int> levelIdCache{"levelIdCache"};                // the level that the caches belong to
    StorageList<int> rewardIndexCache{"rewardIndexCache"};  // -1 while not drawn
    StorageList<int> rewardIdCache{"rewardIdCache"};        // -10 while not drawn
    StorageList<int> rewardNumCache{"rewardNumCache"};
    StorageList<int> openStateCache{"openStateCache"};  // 0 closed, 1 open
};

// The cleaning game.
class StorageFlushGame : public StorageBase {
public:
    StorageList<int> finishLevelIds{"finishLevelIds"};
    StorageList<int> androidFinishLevelIds{"androidFinishLevelIds"};  // kept for old saves
};

// A newcomer room: its small board earns knives, and knives build the room's pieces.
class StorageNewbieRoom : public StorageBase {
public:
    Saved<int> roomId{"roomId"};
    StorageList<int> nodesData{"nodesData"};  // pieces built, each once
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    StorageList<int> boxData{"boxData"};  // boxes claimed, each once
    Saved<int> knifeCount{"knifeCount"};
    StorageList<int> unSetItems{"unSetItems"};  // wait for a free cell
    Saved<int> openBox{"openBox"};              // the piece whose box is being opened
    Saved<bool> isShowStart{"isShowStart"};
    Saved<int> taskIndex{"taskIndex"};
    Saved<int> exp{"exp"};
    Saved<bool> isGoodbyeDue{"isGoodbyeDue"};  // all pieces are placed, but the end has not been shown
};

// Held by no other record, so it is never saved.
class StorageGameTask : public StorageBase {
public:
    StorageDictionary<int, int> taskIds{"taskIds"};
    Saved<bool> isGetBox{"isGetBox"};
};

}
