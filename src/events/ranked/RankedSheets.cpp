#include "events/ranked/RankedSheets.h"

#include <algorithm>

#include "events/kit/model/SheetRows.h"

namespace Game {

RankedSheets::RankedSheets(const Keys& keys)
    : LevelList(keys.levels), GlobalList(keys.global), LeaderBoardRewardList(keys.leaderBoardReward) {}

void RankedSheets::Check(SheetCheck& check, int leastScore) {
    check.HasRows(LevelList, GlobalList);
    check.Rising(LevelList, &RankedLevel::Score, &RankedLevel::Group);
    check.Each(LevelList, &RankedLevel::Score, "a score to reach", [=](int score) { return score >= leastScore; });
    check.Rewards(LevelList, &RankedLevel::RewardId, &RankedLevel::RewardNum);
    CheckRankRewards(check, LeaderBoardRewardList);
}

std::vector<const RankedLevel*> RankedSheets::RowsOf(int group) const {
    return RowsOfGroup(LevelList, &RankedLevel::Group, {group, 0, CommonGroup});
}

RewardTrack RankedSheets::LevelsOf(int group) const {
    RewardTrack levels;
    for (int number = 0; const RankedLevel* row : RowsOf(group))
        levels.Add({++number, row->Score, ResData::FromLists(row->RewardId, row->RewardNum)});
    return levels;
}

int RankedSheets::ShownPrizeOf(int group, int level) const {
    auto rows = RowsOf(group);
    if (level < 1 || level > std::ssize(rows)) return 0;
    const RankedLevel& row = *rows[static_cast<size_t>(level - 1)];
    const Config::Ints& rewards = row.RewardId;
    if (rewards.empty()) return 0;
    return std::ranges::count(rewards, row.RewardShowIndex) > 0 ? int{row.RewardShowIndex} : rewards.front();
}

}
