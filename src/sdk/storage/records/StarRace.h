#pragma once
// The weekly star race. Times are server milliseconds.
#include "sdk/storage/records/LeaderBoards.h"

namespace Sdk {

// A simulated player of the week.
class StorageRecoverCoinRobot : public StorageBase {
public:
    Saved<int> maxStarCount{"maxStarCount"};  // at the end of the week
    Saved<int> id{"id"};                      // from 1
    Saved<std::string> playerName{"playerName"};
    Saved<int> avatarIconId{"avatarIconId"};
    Saved<int> lastUpdateStarCount{"lastUpdateStarCount"};  // shown now
    Saved<int> nextUpdateInterval{"nextUpdateInterval"};    // size of the next visible step
};

// Kept for old saves; nothing uses it.
class StorageRecoverCoinPlayer : public StorageBase {
public:
    Saved<int> starCount{"starCount"};
    Saved<uint64_t> starUpdateTime{"starUpdateTime"};
    Saved<uint64_t> playerId{"playerId"};
    Saved<std::string> playerName{"playerName"};
    Saved<int> avatarIconId{"avatarIconId"};
    Saved<int> completedTaskCount{"completedTaskCount"};
    Saved<int> buyTimes{"buyTimes"};
    Saved<bool> isUpdateFinalData{"isUpdateFinalData"};
};

// Kept for old saves; nothing uses it.
class StorageRecoverCoinTimeConfig : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<int> week{"week"};
    Saved<std::string> starTimeSec{"starTimeSec"};
    Saved<std::string> endTimeSec{"endTimeSec"};
};

// One week's race, which is a leader board too.
class StorageRecoverCoinWeek : public StorageCommonLeaderBoard {
public:
    StorageRecoverCoinWeek() : StorageCommonLeaderBoard("jsonRecoverCoinRewardConfig") {}

    Saved<std::string> skinName{"skinName"};  // empty reads as "Default"
    Saved<int> weekId{"weekId"};
    Saved<int> completedTaskCount{"completedTaskCount"};  // orders of this week that paid coins
    Saved<int> robotIndex{"robotIndex"};                  // 0 without robots
    Saved<int> playerCoinCountGroupIndex{"playerCoinCountGroupIndex"};
    StorageList<StorageRecoverCoinRobot> robotList{"robotList"};  // empty: the week is ranked on a server board
    StorageDictionary<uint64_t, StorageRecoverCoinPlayer> playerList{"playerList"};  // kept for old saves
    Saved<int> buyTimes{"buyTimes"};                                                 // stars bought this week
    Saved<std::string> jsonRecoverCoinExchangeStarConfig{"jsonRecoverCoinExchangeStarConfig"};  // kept for old saves
    // kept for old saves
    Saved<std::string> jsonRecoverCoinRobotMinStarUpdateIntervalConfig{
        "jsonRecoverCoinRobotMinStarUpdateIntervalConfig"};
};

// The event over all weeks.
class StorageRecoverCoin : public StorageBase {
public:
    StorageDictionary<int, StorageRecoverCoinWeek> storageByWeek{
        "storageByWeek"};  // finished ones stay until the next begins
    StorageList<int> lastFinishNodeList{
        "lastFinishNodeList"};  // rooms whose completion was celebrated; 0 for the first
    StorageDictionary<int, StorageRecoverCoinTimeConfig> weekTimeConfig{"weekTimeConfig"};  // kept for old saves
    Saved<int> lastDecoNodeId{"lastDecoNodeId"};  // the node that was last pointed out
};

}
