#pragma once
// The two kinds of row that the sheets of every event with a leader board have. An event with more columns derives.
#include <algorithm>

#include "config/Table.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/packs/PackRows.h"
#include "game/economy/ResData.h"

namespace Game {

// Only the first row of such a sheet counts.
struct LeaderBoardGlobalRow {
    Field<int> Id{"Id"};
    Field<int> MaxPlayerCount{"MaxPlayerCount"};              // the size of a board
    Field<int> LeastEnterBoardScore{"LeastEnterBoardScore"};  // the score with which a player enters it
};

// The reward for the final ranks from RankMin to RankMax, both included.
struct LeaderBoardRewardRow {
    Field<int> Id{"Id"}, RankMin{"RankMin"}, RankMax{"RankMax"};
    Field<Config::Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
};

// What they are is looked at when they are paid: a later version may know more by then.
template <class Row>
void CheckRankRewards(SheetCheck& check, const Config::Table<Row>& rewards) {
    check.Each(rewards, &Row::RewardNum, "a number above 0 for each reward",
               [](const Row& row) { return PackRows::HaveCounts(row.RewardId, row.RewardNum); });
}

// Returns the reward of the first row that holds the rank, or an empty list. Unknown things are left out.
template <class Rows>
ResList RewardsOfRank(const Rows& rows, int rank) {
    ResList rewards;
    for (const LeaderBoardRewardRow& row : rows) {
        if (rank < row.RankMin || rank > row.RankMax) continue;
        const Config::Ints &ids = row.RewardId, &counts = row.RewardNum;
        for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
            if (PackRows::AreContents({ids[i]}, {counts[i]})) rewards.push_back({ids[i], counts[i]});
        break;
    }
    return rewards;
}

}
