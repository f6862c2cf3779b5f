#include "events/racing/solo/SoloRacingConfigManager.h"

namespace Config {

void SoloRacingConfigManager::Check(Game::SheetCheck& check) {
    using Race = SoloRacingReward;
    using Robot = SoloRacingRobot;
    check.HasRows(SoloRacingGlobalList);
    check.Counted(SoloRacingRewardList, &Race::Order, &Race::GroupId, &Race::Stage);
    check.AboveZero(SoloRacingRewardList, &Race::Id, &Race::Collect);
    check.HasRow(SoloRacingRewardList, Race::FirstId);
    check.Rewards(SoloRacingRewardList, &Race::RewardId, &Race::RewardNum);
    check.Each(SoloRacingRewardList, &Race::RobotNum, "robots for each level", [](const Race& race) {
        return !race.RobotNum.empty() && race.RobotLevel.size() <= race.RobotNum.size();
    });
    check.Names(SoloRacingRewardList, &Race::RobotNum, SoloRacingRobotList);
    check.Each(SoloRacingRobotList, &Robot::AddRange, "a plan by which a robot can play", [this](const Robot& robot) {
        return Game::RobotTimeline::IsSound({robot.AddRange, robot.TimeRange}, SoloRacingScoreList);
    });
}

Game::RobotPlan SoloRacingConfigManager::PlanOfRobots(const SoloRacingReward& race, int playerLevel) const {
    int id = 0;  // the row for players below all levels, if the sheet has one
    for (size_t i = 0; i < race.RobotLevel.size(); ++i)
        if (race.RobotLevel[i] < playerLevel) id = race.RobotNum[i];
    const SoloRacingRobot* robot = SoloRacingRobotList.Find(id);
    if (!robot) robot = SoloRacingRobotList.Find(race.RobotNum.front());
    return robot ? Game::RobotPlan{robot->AddRange, robot->TimeRange} : Game::RobotPlan{};
}

}
