#pragma once
// What the leader boards keep in memory beside their saved records. Only this folder uses it.
#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"
#include "framework/Presence.h"

namespace Game {

class CommonLeaderBoardModel;

// Of the boards of one player. The next one begins with an empty memory.
struct LeaderBoardMemory {
    static LeaderBoardMemory& Instance();

    std::map<LeaderBoardRecord, CommonLeaderBoardPlayerSortController> SortControllerPool;
    std::map<std::string, bool> StorageWeekInitStateDictionary;   // by activity id
    std::map<LeaderBoardRecord, int> ForceUpdateWeekValueAckDic;  // how many rankings were asked for
    std::set<LeaderBoardRecord> awaitedRankings;                  // whose latest request has not been answered yet
    std::map<LeaderBoardRecord, uint64_t> rankedAt;               // when the ranking that has arrived was asked for
    std::map<LeaderBoardRecord, int64_t> finalRankings;  // the end after which the ranking was fetched; it may move
    std::set<LeaderBoardRecord> lostBoards;              // ended, and the server has not returned them for too long
    std::map<std::string, uint64_t> _lastUpdateWeekValueTime;  // by keyword
    double enterAgainAt = 0;                                   // game time; all attempts have failed before it
};

struct LeaderBoardModels : Singleton<LeaderBoardModels> {
    std::map<std::string, Ref<CommonLeaderBoardModel>, std::less<>> LeaderBoardModelDic;  // by keyword
    OfPlayer<LeaderBoardMemory> memory;
};

inline LeaderBoardMemory& LeaderBoardMemory::Instance() {
    return *LeaderBoardModels::Instance().memory;
}

}
