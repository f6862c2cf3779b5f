#pragma once
// Events in which energy or items of the main board earn tools that open a board of their own. Times are server
// milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// The treasure hunt: hammers break the tiles of a level board.
class StorageTreasureHunt : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isStart{"isStart"};
    Saved<int> energyCost{"energyCost"};  // toward the next hammers
    Saved<int> hammer{"hammer"};
    Saved<int> level{"level"};                      // from 0
    Saved<int> storeLevel{"storeLevel"};            // kept for old saves
    Saved<int> breakCount{"breakCount"};            // tiles of this level
    StorageList<int> breakItems{"breakItems"};      // their positions, in order
    StorageList<int> randomReward{"randomReward"};  // positions won on this level
    Saved<bool> isFinish{"isFinish"};
    Saved<int> taskHummer{"taskHummer"};         // how often energy brought hammers
    Saved<int> spareHammer{"spareHammer"};       // came while no hunt could be played, and wait for the next one
    Saved<bool> isActivityEnd{"isActivityEnd"};  // the goodbye has been said
};

// The lucky golden egg, played like the treasure hunt.
class StorageLuckyGoldenEgg : public StorageTreasureHunt {
public:
    Saved<int> payLevel{"payLevel"};              // selects the level tables
    Saved<int> activityStatus{"activityStatus"};  // 0 before, 2 playing, 3 completed
};

// The garden treasure: shovels and bombs uncover hidden shapes.
class StorageGardenTreasure : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int> payLevelGroup{"payLevelGroup"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int64_t> preheatEndTime{"preheatEndTime"};  // the board opens then
    Saved<int> showLevelId{"showLevelId"};            // the level whose rewards are shown
    Saved<int> boardId{"boardId"};                    // layout in play
    Saved<int> normalLevelId{"normalLevelId"};
    Saved<int> randomLevelId{"randomLevelId"};
    Saved<int> energyCost{"energyCost"};                                         // toward the next shovel
    StorageList<int> openGrids{"openGrids"};                                     // row x board size + column
    StorageList<int> getShapes{"getShapes"};                                     // uncovered
    Saved<bool> isRandomLevel{"isRandomLevel"};                                  // past the ordinary levels
    StorageList<std::string> activityResList{"activityResList"};                 // kept for old saves
    StorageList<std::string> activityResMd5List{"activityResMd5List"};           // kept for old saves
    StorageDictionary<int, int> recordEnterLevelCount{"recordEnterLevelCount"};  // by level
    StorageDictionary<int, int> recordConsume{"recordConsume"};                  // by tool
    Saved<int> activityStatus{"activityStatus"};                                 // 0 before, 2 playing, 3 completed
    StorageDictionary<int, int> leftTools{"leftTools"};  // held at the run's end; the next run takes them away
    Saved<bool> isActivityEnd{"isActivityEnd"};          // the goodbye has been said
};

// One cell of a fish-pond board.
class StorageFishPondCleanupBoardItem : public StorageBase {
public:
    Saved<int> id{"id"};        // the item asked for
    Saved<int> state{"state"};  // 1 once turned in
};

// One fish-pond board.
class StorageFishPondCleanupBoard : public StorageBase {
public:
    StorageList<StorageFishPondCleanupBoardItem> items{"items"};
    Saved<bool> isReveal{"isReveal"};  // the hidden picture is seen
    Saved<bool> isStart{"isStart"};    // unlocked
};

// The fish-pond clean-up of one activity.
class StorageFishPondCleanup : public StorageBase {
public:
    Saved<int> level{"level"};  // the board in play, from 0
    StorageList<StorageFishPondCleanupBoard> boards{"boards"};
    Saved<bool> isShowStart{"isShowStart"};
    Saved<bool> isActivityEnd{"isActivityEnd"};  // its end has been handled
    Saved<int64_t> endTime{"endTime"};
    Saved<int> packBuyCount{"packBuyCount"};
};

}
