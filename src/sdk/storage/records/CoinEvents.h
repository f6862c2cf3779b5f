#pragma once
// The coin competition and the coin collection, one record an activity. Times are server milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// Score unlocks a row of reward levels that the player claims one after another.
class StorageCoinCompetition : public StorageBase {
public:
    Saved<bool> isPreOpen{"isPreOpen"};         // kept for old saves
    Saved<int64_t> preOpenTime{"preOpenTime"};  // kept for old saves
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int> curIndex{"curIndex"};  // level claimed last
    Saved<int> totalScore{"totalScore"};
    Saved<bool> isShowStartView{"isShowStartView"};
    Saved<bool> isShowEndView{"isShowEndView"};
    Saved<bool> isManualActivity{"isManualActivity"};      // kept for old saves
    StorageDictionary<int, bool> reward{"reward"};         // levels claimed
    Saved<bool> isPlayEntendAppear{"isPlayEntendAppear"};  // the extra level has appeared
    Saved<bool> isShowPreheat{"isShowPreheat"};
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};                 // counts by resource
    StorageDictionary<int, bool> collectRewardsLevelList{"collectRewardsLevelList"};  // levels reached
};

// Tasks that count resources; completing all of them earns one final reward.
class StorageCoinCollect : public StorageBase {
public:
    Saved<bool> isPreOpen{"isPreOpen"};                     // kept for old saves
    Saved<int64_t> preOpenTime{"preOpenTime"};              // kept for old saves
    Saved<int64_t> startActivityTime{"startActivityTime"};  // end of the preview
    Saved<int64_t> activityEndTime{"activityEndTime"};
    StorageDictionary<int, int> targetCollectState{"targetCollectState"};  // gained, by resource
    StorageDictionary<int, int> targetConsumeState{"targetConsumeState"};  // spent, by resource
    Saved<bool> isCollectFinalReward{"isCollectFinalReward"};
    StorageList<int> alreadyCollectLevels{"alreadyCollectLevels"};         // tasks completed, in order
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};      // counts by resource
    StorageDictionary<int, int> specialTargetState{"specialTargetState"};  // key -3 counts coins
};

}
