#pragma once
// Server leader boards and the events whose score also ranks the player. Times are server milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// The player's entry in one server leader board.
class StorageCommonLeaderBoard : public StorageBase {
public:
    explicit StorageCommonLeaderBoard(const char* rewardKey = "jsonRewardConfig") : jsonRewardConfig(rewardKey) {}

    Saved<std::string> leaderBoardKeyWord{"leaderBoardKeyWord"};  // the board's name on the server
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isStart{"isStart"};
    Saved<bool> isFinish{"isFinish"};  // its rewards are settled
    Saved<int> starCount{"starCount"};
    Saved<uint64_t> starUpdateTime{"starUpdateTime"};  // of the last change
    Saved<int> maxPlayerCount{"maxPlayerCount"};
    Saved<std::string> leaderBoardId{"leaderBoardId"};   // empty until the server places the player on a board
    Saved<bool> isUpdateFinalData{"isUpdateFinalData"};  // the final standings are in
    Saved<std::string> jsonRewardConfig;                 // reward table as text
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    StorageList<std::string> activityResList{"activityResList"};        // paths of its bundles
    StorageList<std::string> activityResMd5List{"activityResMd5List"};  // the same with checksums
    Saved<int> leastStarCount{"leastStarCount"};                        // score needed to enter
    Saved<std::string> auxItemAssetPath{"auxItemAssetPath"};            // kept for old saves
    Saved<std::string> taskEntranceAssetPath{"taskEntranceAssetPath"};  // kept for old saves
    Saved<std::string> mainPopupAssetPath{"mainPopupAssetPath"};        // the window that shows the board
    Saved<int> collectItemResourceId{"collectItemResourceId"};
    StorageDictionary<std::string, std::string> rankArgs{"rankArgs"};  // sent with every request
    Saved<bool> isAutoShowLeaderBoard{"isAutoShowLeaderBoard"};        // has opened by itself once
    Saved<int> lastRank{"lastRank"};                                   // as the server last told; 0 before
};

// The same inside the record of a ranked event. Its reward table has another key.
class StorageCatSwimmingLeaderBoard : public StorageCommonLeaderBoard {
public:
    StorageCatSwimmingLeaderBoard() : StorageCommonLeaderBoard("jsonRecoverCoinRewardConfig") {}
};

using StorageDetectiveLeaderBoard = StorageCatSwimmingLeaderBoard;

// The cat-swimming event, and in the same form the detective: score climbs levels, each with rewards.
class StorageCatSwimming : public StorageBase {
public:
    Saved<bool> isPreOpen{"isPreOpen"};         // the start window has been shown
    Saved<int64_t> preOpenTime{"preOpenTime"};  // kept for old saves
    Saved<int> lastScore{"lastScore"};          // rewards are collected up to here
    Saved<int> curIndex{"curIndex"};            // levels whose rewards are collected
    Saved<int> totalScore{"totalScore"};
    Saved<bool> isShowEndView{"isShowEndView"};                        // kept for old saves
    Saved<bool> isShowStartView{"isShowStartView"};                    // the main window has been shown
    Saved<bool> isManualActivity{"isManualActivity"};                  // the last level is collected
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};  // counts by resource
    StorageList<int> unCollectLevels{"unCollectLevels"};               // reached, in order
    Record<StorageCatSwimmingLeaderBoard> leaderBoardStorage{"leaderBoardStorage"};
    Saved<std::string> activityId{"activityId"};
    StorageList<std::string> activityResList{"activityResList"};  // kept for old saves
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int> groupId{"groupId"};
};

using StorageDetective = StorageCatSwimming;

// The aquarium: score buys fish in a fixed order.
class StorageFishCulture : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> preheatCompleteTime{"preheatCompleteTime"};  // end of the preview
    Saved<int64_t> preEndTime{"preEndTime"};                    // end of scoring
    Saved<int64_t> endTime{"endTime"};
    Saved<bool> isStart{"isStart"};                                     // the start window has been shown
    Saved<bool> isEnd{"isEnd"};                                         // the closing window has been shown
    StorageList<std::string> activityResList{"activityResList"};        // paths of its bundles
    StorageList<std::string> activityResMd5List{"activityResMd5List"};  // the same with checksums
    Saved<int> totalScore{"totalScore"};
    Saved<int> curScore{"curScore"};              // left to spend
    StorageList<int> collectList{"collectList"};  // fish bought, in order
    Saved<int> payLevelGroup{"payLevelGroup"};
    Saved<bool> isFinish{"isFinish"};                                  // every fish is bought
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};  // of the fish that could be bought now
};

// The theme decoration: score buys skins from a shop, level by level.
class StorageThemeDecoration : public StorageBase {
public:
    Saved<std::string> skinName{"skinName"};  // empty reads as "Default"
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> preheatCompleteTime{"preheatCompleteTime"};    // end of the preview
    Saved<int64_t> preEndTime{"preEndTime"};                      // end without the bought extension
    Saved<int64_t> preEndBuyTime{"preEndBuyTime"};                // last moment to buy it
    Saved<int64_t> endTime{"endTime"};                            // end with it
    StorageList<std::string> activityResList{"activityResList"};  // paths of its bundles
    StorageList<int> finishStoreItemList{"finishStoreItemList"};  // bought, each once
    Saved<int> score{"score"};                                    // left to spend
    Saved<bool> isStart{"isStart"};
    Saved<int> totalScore{"totalScore"};
    StorageList<int> unLockStoreLevel{"unLockStoreLevel"};  // levels shown as unlocked
    Saved<bool> isBuyPreEnd{"isBuyPreEnd"};
    StorageList<int> collectStoreCompleteLevel{"collectStoreCompleteLevel"};  // levels whose reward was taken
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};         // counts by resource
    StorageList<int> collectStoreLevel{"collectStoreLevel"};                  // levels whose reward can be taken
};

}
