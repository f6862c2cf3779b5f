#pragma once
// What all leader boards keep in memory beside their saved records. Only this folder uses it.
#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"
#include "framework/Singleton.h"

namespace Game {

class CommonLeaderBoardModel;

struct LeaderBoardMemory : Singleton<LeaderBoardMemory> {
    std::map<std::string, Ref<CommonLeaderBoardModel>, std::less<>> LeaderBoardModelDic;  // by keyword
    std::map<LeaderBoardRecord, CommonLeaderBoardPlayerSortController> SortControllerPool;
    std::map<std::string, bool> StorageWeekInitStateDictionary;   // by activity id
    std::map<LeaderBoardRecord, int> ForceUpdateWeekValueAckDic;  // how many rankings were asked for
    std::set<LeaderBoardRecord> finalRankings;  // the records whose ranking was fetched after their end
    std::set<LeaderBoardRecord> lostBoards;     // ended, and the server has not returned them for too long
    uint64_t _lastUpdateWeekValueTime = 0;
    bool InEnterLeaderBoardLoop = false;
    double enterAgainAt = 0;  // game time; all attempts have failed before it
};

}
