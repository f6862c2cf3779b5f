#include "events/racing/solo/SoloRacingConfigManager.h"

namespace Config {

bool SoloRacingConfigManager::DropBadRows() {
    const bool hasRobots = SoloRacingRobotList.Keep([this](const SoloRacingRobot& robot) {
        return Game::RobotTimeline::IsSound({robot.AddRange, robot.TimeRange}, SoloRacingScoreList);
    });
    SoloRacingRewardList.Keep([](const SoloRacingReward& race) {
        return race.Collect > 0 && race.RewardId.size() == race.RewardNum.size() &&
               race.RobotLevel.size() <= race.RobotNum.size();
    });
    return hasRobots && SoloRacingRewardList.Find(SoloRacingReward::FirstId);
}

const SoloRacingReward* SoloRacingConfigManager::FindRace(int id) const {
    const SoloRacingReward* race = SoloRacingRewardList.Find(id);
    return race ? race : SoloRacingRewardList.Find(SoloRacingReward::FirstId);
}

Game::RobotPlan SoloRacingConfigManager::PlanOfRobots(const SoloRacingReward& race, int playerLevel) const {
    int id = 0;
    for (size_t i = 0; i < race.RobotLevel.size(); ++i)
        if (race.RobotLevel[i] < playerLevel) id = race.RobotNum[i];
    const SoloRacingRobot* robot = SoloRacingRobotList.Find(id);
    if (!robot) robot = SoloRacingRobotList.First();
    return robot ? Game::RobotPlan{robot->AddRange, robot->TimeRange} : Game::RobotPlan{};
}

}
