#include "events/racing/rounds/SpeedRaceSheets.h"

#include <algorithm>
#include <cmath>

#include "events/kit/model/SheetRows.h"
#include "events/kit/robots/RobotRace.h"

namespace Game {

ResList RacePrizes::PrizeOf(int rank) const {
    if (rank == 0) return ResData::FromLists(RewardType1, RewardNumber1);
    if (rank == 1) return ResData::FromLists(RewardType2, RewardNumber2);
    if (rank == 2) return ResData::FromLists(RewardType3, RewardNumber3);
    return {};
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

void CheckRobots(SheetCheck& check, const Config::Table<SpeedRaceRobot>& robots, const RobotScoreGroups& groups) {
    check.HasRows(robots);
    check.Each(robots, &SpeedRaceRobot::AddRange1, "plans by which all four can play",
               [&groups](const SpeedRaceRobot& row) { return row.IsSound(groups); });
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

void SpeedRaceSheets::Check(SheetCheck& check) {
    using Chest = SpeedRaceTotalWinReward;
    check.HasRows(GlobalList);
    check.Counted(RewardList, &SpeedRaceReward::Order, &SpeedRaceReward::Stage);
    CheckRaces(check, RewardList);
    check.HasRow(RewardList, SpeedRaceReward::FirstId);
    check.Has(RewardList, "race of the cycle",
              [](const SpeedRaceReward& race) { return race.Stage == SpeedRaceReward::CycleStage; });
    CheckRobots(check, RobotList, ScoreList);
    check.Names(RewardList, &SpeedRaceReward::Id, RobotList);
    check.Sorted(TotalWinRewardList, &Chest::Order, &Chest::GroupId);
    check.Rewards(TotalWinRewardList, &Chest::RewardId, &Chest::RewardNum);
    CheckRankRewards(check, LeaderBoardRewardList);
}

const SpeedRaceReward* SpeedRaceSheets::FindRace(int stage, int order) const {
    for (const SpeedRaceReward& race : RewardList)
        if (race.Stage == stage && race.Order == order) return &race;
    return nullptr;
}

const SpeedRaceReward* SpeedRaceSheets::GetNextConfig(const SpeedRaceReward& config) const {
    const SpeedRaceReward* next = FindRace(config.Stage, config.Order + 1);
    return next ? next : FindRace(SpeedRaceReward::CycleStage, 1);
}

int SpeedRaceSheets::IdOfRound(int round) const {
    const SpeedRaceReward* race = FindRace(SpeedRaceReward::NormalStage, round);
    return (race ? race : FindRace(SpeedRaceReward::CycleStage, 1))->Id;
}

std::function<RobotPlan(int)> SpeedRaceSheets::PlansOf(const SpeedRaceReward& race) const {
    return [robots = RobotList.Find(race.Id)](int seat) { return robots->PlanOf(seat); };
}

std::vector<const SpeedRaceTotalWinReward*> SpeedRaceSheets::TotalWinRows(int groupId) const {
    return RowsOfGroup(TotalWinRewardList, &SpeedRaceTotalWinReward::GroupId, {groupId});
}

}
