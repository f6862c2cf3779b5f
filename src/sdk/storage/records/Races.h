#pragma once
// Races of the player against robots. A racer list is kept in rank order; "seat" is a racer's place in the list when
// the race was built and never changes, so finish lists hold seats. Times are server milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// What all racers have in common.
class StorageRacer : public StorageBase {
public:
    Saved<std::string> playerName{"playerName"};
    Saved<int> playerHead{"playerHead"};
    Saved<bool> isMe{"isMe"};                                       // exactly one in each list
    StorageDictionary<uint64_t, int> addScoreList{"addScoreList"};  // a robot's whole race: score reached at each time
    Saved<int> lastScore{"lastScore"};
    Saved<int> curScore{"curScore"};
    Saved<uint64_t> curRefreshTime{"curRefreshTime"};  // of the last gain
    Saved<bool> isDone{"isDone"};
    Saved<int> seat{"seat"};

protected:
    StorageRacer() = default;
};

// One racer of the solo, balloon, mole, order and coin races.
class StorageCommonRacingPlayer : public StorageRacer {
public:
    Saved<int> lastShowScore{"lastShowScore"};  // when the window last closed
    Saved<int> lastShowRank{"lastShowRank"};    // from 0, when the window last closed
};

using StorageBalloonRacingPlayer = StorageCommonRacingPlayer;

using StorageMoleBurrowingRacingPlayer = StorageCommonRacingPlayer;

// The solo race and the coin race: the player and four robots run to a target score, one race after another.
class StorageRaceSeries : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int64_t> joinTime{"joinTime"};  // start of the current race
    StorageList<StorageCommonRacingPlayer> playerList{"playerList"};
    Saved<int> runRounds{"runRounds"};            // number of the race reached, from 1
    Saved<int> curRacingIndex{"curRacingIndex"};  // row of the current race; 0 until joined
    StorageList<int> doneList{"doneList"};        // seats of the finishers
    Saved<bool> isDone{"isDone"};
    Saved<bool> isAward{"isAward"};  // a win has been paid, or a loss shown
    Saved<int> groupId{"groupId"};
    Saved<int> totalCollection{"totalCollection"};
    StorageList<int> awardList{"awardList"};  // races rewarded
    // The solo race keeps these two for old saves.
    StorageDictionary<int, int> rewardList{"rewardList"};  // the player's place, from 1, by race
    Saved<int> leaderBoardGroupId{"leaderBoardGroupId"};

protected:
    StorageRaceSeries() = default;
};

class StorageSoloRacing : public StorageRaceSeries {
public:
    Saved<bool> isShowEnd{"isShowEnd"};
    Saved<int> currentLevel{"currentLevel"};  // the player's level when joining
};

// The balloon race, and in the same form the mole race: whoever is among the first finishers wins, and wins in a row
// earn rewards.
class StorageBalloonRacing : public StorageBase {
public:
    Saved<int64_t> joinTime{"joinTime"};  // start of the current race
    StorageList<StorageBalloonRacingPlayer> playerList{"playerList"};
    Saved<int> runRounds{"runRounds"};            // number of the race reached, from 1
    Saved<int> curRacingIndex{"curRacingIndex"};  // row of the current race; 0 until joined
    StorageList<int> doneList{"doneList"};        // seats of the finishers
    Saved<bool> isDone{"isDone"};
    Saved<bool> isAward{"isAward"};  // a win has been paid, or a loss shown
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int> groupId{"groupId"};
    Saved<int> totalCollection{"totalCollection"};
    Saved<int> leaderBoardGroupId{"leaderBoardGroupId"};
    Saved<int> winCount{"winCount"};                    // kept for old saves
    Saved<int> curWinId{"curWinId"};                    // row of the current streak reward; 0 is the first
    Saved<int> nextAddScore{"nextAddScore"};            // carried into the next race
    Saved<int> totoalWinNum{"totoalWinNum"};            // races won
    Saved<int> totalWinRewardNum{"totalWinRewardNum"};  // wins toward the next streak reward
    Saved<int> curTotalWinId{"curTotalWinId"};          // kept for old saves
};

using StorageMoleBurrowingRacing = StorageBalloonRacing;

// The order race: timed stages that fewer and fewer robots survive.
class StorageOrderRacing : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int64_t> joinTime{"joinTime"};
    Saved<int64_t> curProgressEndTime{"curProgressEndTime"};  // end of the current stage
    StorageList<StorageCommonRacingPlayer> playerList{"playerList"};
    Saved<int> runRounds{"runRounds"};                      // number of the race reached, from 1
    Saved<int> curRacingIndex{"curRacingIndex"};            // row of the current race; 0 until joined
    Saved<int> curProgressIndex{"curProgressIndex"};        // current stage, from 0
    StorageList<int> completeList{"completeList"};          // seats of the robots that pass the current stage
    StorageList<int> lastCompleteList{"lastCompleteList"};  // seats of those that entered it
    Saved<bool> isDone{"isDone"};
    Saved<bool> isProgressDone{"isProgressDone"};  // the current stage is over
    Saved<bool> isAward{"isAward"};                // the end has been shown and rewarded
    Saved<int> groupId{"groupId"};
    Saved<int> totalCollection{"totalCollection"};
    StorageList<int> awardList{"awardList"};              // races rewarded
    Saved<int> leaderBoardGroupId{"leaderBoardGroupId"};  // kept for old saves
    Saved<bool> isShowEnd{"isShowEnd"};
};

// One robot of a sea-express round; its score grows by the minute.
class StorageCityExpressRobot : public StorageBase {
public:
    Saved<int> robotConfigId{"robotConfigId"};
    Saved<int> score{"score"};
    Saved<std::string> playerName{"playerName"};
    Saved<int> avatarIconId{"avatarIconId"};
    Saved<int> robotType{"robotType"};                      // 2 is tied to the player's score
    Saved<float> scoreGrowSpeed{"scoreGrowSpeed"};          // a minute
    Saved<int> addScoreMinInterval{"addScoreMinInterval"};  // the score moves by no less
    Saved<float> scoreLimit{"scoreLimit"};                  // share of the player's score that caps a tied robot
};

// One round of the sea express.
class StorageCityExpressRound : public StorageBase {
public:
    Saved<int> roundConfigId{"roundConfigId"};
    Saved<int64_t> startTime{"startTime"};  // robots gain from then on
    Saved<int64_t> endTime{"endTime"};
    Saved<int> score{"score"};
    Saved<uint64_t> scoreUpdateTime{"scoreUpdateTime"};
    Saved<int> maxScore{"maxScore"};
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};  // counts by resource
    StorageList<StorageCityExpressRobot> robotList{"robotList"};
    Saved<int> rank{"rank"};           // from 1; 0 until the player has reached the target
    Saved<bool> isFinish{"isFinish"};  // its rewards are paid
    Saved<bool> isStart{"isStart"};    // only then does it take score
};

// The weekly sea-express race.
class StorageCityExpress : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    StorageList<std::string> activityResList{"activityResList"};  // paths of its bundles
    // by round number, from 1
    StorageDictionary<int, StorageCityExpressRound> cityExpressRoundList{"cityExpressRoundList"};
    Saved<int> currencyRoundIndex{"currencyRoundIndex"};  // number of the current round; 0 before the first
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> preheatCompleteTime{"preheatCompleteTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<bool> isFinish{"isFinish"};
};

}
