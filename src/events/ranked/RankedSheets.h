#pragma once
// The sheets of a ranked event. Each edition reads them under keys of its own; see cat/CatSwimmingConfigManager.h.
#include "config/Table.h"
#include "events/kit/model/RewardTrack.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/ranks/LeaderBoardSheets.h"
#include "events/kit/score/ScoreSheets.h"

namespace Game {

// A level of the ladder and what it pays.
struct RankedLevel {
    Field<int> Id{"Id"};
    Field<int> Group{"Group"};  // of players; 0 if all climb the same ladder
    Field<int> Score{"Score"};  // the total that reaches it
    Field<Config::Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    Field<int> RewardShowIndex{"RewardShowIndex"};  // the reward that the entry icon shows; 0 for the first
};

class RankedSheets {
public:
    struct Keys {
        const char *levels, *global, *leaderBoardReward;
    };

    Config::Table<RankedLevel> LevelList;
    Config::Table<LeaderBoardGlobalRow> GlobalList;
    Config::Table<LeaderBoardRewardRow> LeaderBoardRewardList;

    // The first level of a group may take as little as this. At 0, its players stand on that level from the start.
    void Check(SheetCheck& check, int leastScore = 1);

    static constexpr int CommonGroup = 101;  // of players without one

    RewardTrack LevelsOf(int group) const;         // The levels are numbered from 1.
    int ShownPrizeOf(int group, int level) const;  // 0 beyond the last level

protected:
    explicit RankedSheets(const Keys& keys);

private:
    std::vector<const RankedLevel*> RowsOf(int group) const;  // in the order of their scores
};

}
