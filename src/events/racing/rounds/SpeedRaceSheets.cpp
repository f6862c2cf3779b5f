#include "events/racing/rounds/SpeedRaceSheets.h"

#include <algorithm>
#include <cmath>

#include "events/kit/packs/BadContents.h"
#include "events/kit/robots/RobotRace.h"

namespace Game {

ResList RacePrizes::PrizeOf(int rank) const {
    if (rank == 0) return ResData::FromLists(RewardType1, RewardNumber1);
    if (rank == 1) return ResData::FromLists(RewardType2, RewardNumber2);
    if (rank == 2) return ResData::FromLists(RewardType3, RewardNumber3);
    return {};
}

bool RacePrizes::DropUnknown() {
    const bool isFirstMended = PackRows::DropBadContents(RewardType1, RewardNumber1);
    const bool isSecondMended = PackRows::DropBadContents(RewardType2, RewardNumber2);
    return PackRows::DropBadContents(RewardType3, RewardNumber3) || isFirstMended || isSecondMended;
}

RobotPlan SpeedRaceRobot::PlanOf(int seat) const {
    if (seat == 1) return {AddRange1, TimeRange1};
    if (seat == 2) return {AddRange2, TimeRange2};
    if (seat == 3) return {AddRange3, TimeRange3};
    if (seat == 4) return {AddRange4, TimeRange4};
    return {};
}

bool SpeedRaceRobot::IsSound(const RobotScoreGroups& groups) const {
    for (int seat = 1; seat <= RaceRules{}.robots; ++seat)
        if (!RobotTimeline::IsSound(PlanOf(seat), groups)) return false;
    return true;
}

bool DropBadRobots(Config::Table<SpeedRaceRobot>& robots, RobotScoreGroups& groups) {
    RobotTimeline::DropBadGroups(groups);
    Config::Mend(robots, [&groups](SpeedRaceRobot& row) {
        bool isMended = false;
        for (Config::Ints* ids : {&row.AddRange1, &row.AddRange2, &row.AddRange3, &row.AddRange4})
            isMended |= RobotTimeline::MendGroupIds(*ids, groups);
        return isMended;
    });
    return robots.Keep([&groups](const SpeedRaceRobot& row) { return row.IsSound(groups); });
}

int GroupOfLevel(const SpeedRaceLeaderBoardGroups& groups, int level) {
    for (const SpeedRaceLeaderBoardGroup& group : groups)
        if (group.LevelMin <= level && level <= group.LevelMax) return group.Id;
    return groups.IsEmpty() ? 0 : int(groups[0].Id);
}

SpeedRaceSheets::SpeedRaceSheets(const Keys& keys)
    : RewardList(keys.reward),
      OrderList(keys.order),
      ItemList(keys.item),
      RobotList(keys.robot),
      ScoreList(keys.score),
      WinRewardList(keys.winReward),
      TotalWinRewardList(keys.totalWinReward),
      GlobalList(keys.global),
      LeaderBoardRewardList(keys.leaderBoardReward),
      LeaderBoardGroupList(keys.leaderBoardGroup) {}

bool SpeedRaceSheets::DropBadRows() {
    Config::Mend(TotalWinRewardList, [](SpeedRaceTotalWinReward& chest) {
        return PackRows::DropBadContents(chest.RewardId, chest.RewardNum);
    });
    const bool hasRobots = DropBadRobots(RobotList, ScoreList);
    return hasRobots && DropBadRaces(RewardList);
}

// The sheet may lack a race in between.
const SpeedRaceReward* SpeedRaceSheets::FindRace(int stage, int firstOrder) const {
    const SpeedRaceReward* found = nullptr;
    for (const SpeedRaceReward& race : RewardList)
        if (race.Stage == stage && race.Order >= firstOrder && (!found || race.Order < found->Order)) found = &race;
    return found;
}

// Without a cycle, the last race comes again and again.
const SpeedRaceReward* SpeedRaceSheets::GetNextConfig(const SpeedRaceReward& config) const {
    int stage =
        config.Stage == SpeedRaceReward::NormalStage ? SpeedRaceReward::NormalStage : SpeedRaceReward::CycleStage;
    const SpeedRaceReward* next = config.Order < INT32_MAX ? FindRace(stage, config.Order + 1) : nullptr;
    if (!next) next = FindRace(SpeedRaceReward::CycleStage, 1);
    return next ? next : &config;
}

std::function<RobotPlan(int)> SpeedRaceSheets::PlansOf(const SpeedRaceReward& race) const {
    return [robots = Config::FindNearest(RobotList, race.Id)](int seat) {
        return robots ? robots->PlanOf(seat) : RobotPlan{};
    };
}

std::vector<const SpeedRaceTotalWinReward*> SpeedRaceSheets::TotalWinRows(int groupId) const {
    auto rows = TotalWinRewardList.Where([groupId](const auto& row) { return row.GroupId == groupId; });
    if (rows.empty() && !TotalWinRewardList.IsEmpty()) return TotalWinRows(TotalWinRewardList.First()->GroupId);
    std::ranges::stable_sort(rows, {}, [](const SpeedRaceTotalWinReward* row) -> int { return row->Order; });
    return rows;
}

}
