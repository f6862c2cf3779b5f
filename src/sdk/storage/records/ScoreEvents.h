#pragma once
// Small score and task events. Each record serves one activity after another; `activityId` tells which one its values
// belong to. Where there is a join time, the player plays for a fixed number of minutes from then. Times are server
// milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// A track of rewards fed by task counters.
class StorageStageReward : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};  // kept for old saves
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int> stage{"stage"};                                         // kept for old saves
    StorageDictionary<int, int> taskCompletedNum{"taskCompletedNum"};  // by kind of task
    Saved<bool> isCompletedAllReward{"isCompletedAllReward"};          // the last reward is taken: the event is over
    StorageList<int> groupIds{"groupIds"};                             // of the rewards and of the tasks
    StorageList<int> getRewardIds{"getRewardIds"};                     // each once
    StorageList<int> getTaskRewardIds{"getTaskRewardIds"};             // each once
};

// The slots already won on one wheel.
class StorageCoinSpinGetRewards : public StorageBase {
public:
    StorageList<int> getRewards{"getRewards"};  // positions, each once
};

// The wheel of fortune paid with collected coins; three wheels are emptied one after another.
class StorageCoinSpin : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> preheatCompleteTime{"preheatCompleteTime"};  // coins count from then on
    Saved<int64_t> endTime{"endTime"};
    Saved<bool> isStart{"isStart"};
    Saved<int> coinTotalNum{"coinTotalNum"};
    Saved<int> currentCoinNum{"currentCoinNum"};                                 // toward the next spin
    Saved<int> coinSpinNum{"coinSpinNum"};                                       // spins held
    Saved<int> currentIndex{"currentIndex"};                                     // the wheel in play, from 0
    StorageDictionary<int, StorageCoinSpinGetRewards> getRewards{"getRewards"};  // by wheel
    Saved<bool> isGetAllReward{"isGetAllReward"};
    Saved<int> groupId{"groupId"};
    Saved<int> totalSpinNum{"totalSpinNum"};      // spins used
    Saved<int> coinSpinGetNum{"coinSpinGetNum"};  // spins earned
    Saved<bool> isInitGroup{"isInitGroup"};       // `groupId` has been chosen
    Saved<bool> isActivityEnd{"isActivityEnd"};   // the goodbye has been said
};

// Combo play.
class StorageComboPlay : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int64_t> joinStartTime{"joinStartTime"};
    Saved<int64_t> joinEndTime{"joinEndTime"};
    Saved<int> stage{"stage"};        // from 1
    Saved<int> scoreNum{"scoreNum"};  // toward the current stage
    Saved<int> groupId{"groupId"};
    StorageList<int> completeList{"completeList"};  // in order, with repeats
    StorageList<int> rewardList{"rewardList"};      // the part of `completeList` that is paid
    Saved<int64_t> doubleEndTime{"doubleEndTime"};  // end of double production
    Saved<bool> isShowEnd{"isShowEnd"};
    Saved<int> comboMax{"comboMax"};  // longest combo
};

// Craze orders.
class StorageCrazeOrder : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int64_t> joinStartTime{"joinStartTime"};
    Saved<int64_t> joinEndTime{"joinEndTime"};
    Saved<int> animStage{"animStage"};  // stage shown so far
    Saved<int> stage{"stage"};          // from 1
    Saved<int> completeNum{"completeNum"};
    Saved<int> groupId{"groupId"};              // by the level at joining; 0 when not joined
    Saved<int> userGroup{"userGroup"};          // configuration group
    Saved<int64_t> toldEndTime{"toldEndTime"};  // the deadline after which the goodbye was said
};

// The daily loop: diamonds spent earn score.
class StorageDayLoop : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
    Saved<int64_t> joinStartTime{"joinStartTime"};  // kept for old saves
    Saved<int64_t> joinEndTime{"joinEndTime"};
    Saved<int> animStage{"animStage"};  // stage shown so far
    Saved<int> stage{"stage"};          // kept for old saves
    Saved<int> totalScore{"totalScore"};
    Saved<bool> isCompletedAllReward{"isCompletedAllReward"};
    Saved<int> groupId{"groupId"};
    Saved<int> consumeTotalDiamond{"consumeTotalDiamond"};  // sets how much score a diamond earns
    StorageList<int> getRewardIds{"getRewardIds"};          // each once
};

// The candy draw. Three candies of a kind become a card reward.
class StorageCandy : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<bool> isStart{"isStart"};  // kept for old saves
    Saved<int> totalScore{"totalScore"};
    Saved<int> curScore{"curScore"};  // left to spend on draws
    Saved<int> payLevelGroup{"payLevelGroup"};
    StorageDictionary<int, int> recordRewards{"recordRewards"};  // card rewards paid this round, by kind
    Saved<int> randomGroupId{"randomGroupId"};                   // draw group of this round
    StorageList<int> hasRandomIndex{"hasRandomIndex"};           // positions drawn this round
    Saved<int> currentEnergy{"currentEnergy"};                   // toward the next candy
    Saved<int> roundIndex{"roundIndex"};                         // rounds completed
    StorageDictionary<int, int> candyNums{"candyNums"};          // not yet turned into a reward, by kind
    Saved<int> drawNum{"drawNum"};
};

// Frenzy cards.
class StorageFrenzyCard : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isJoin{"isJoin"};
    Saved<int64_t> startActivityTime{"startActivityTime"};
    Saved<int64_t> activityEndTime{"activityEndTime"};
};

// The surprise box, once for the scheduled event and once for the local one, which uses only the join fields.
class StorageSurpriseBox : public StorageBase {
public:
    Saved<bool> isJoinActivity{"isJoinActivity"};
    Saved<bool> isPopupActivity{"isPopupActivity"};  // the start window has been shown
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> joinEndTime{"joinEndTime"};
    Saved<int> mergeId{"mergeId"};  // the item placed on the main board; 0 when withdrawn
    Saved<int64_t> endTime{"endTime"};
    Saved<int64_t> joinBagEndTime{"joinBagEndTime"};  // end of the temporary bag; 0 is not set
    Saved<int> joinLevel{"joinLevel"};
};

}
