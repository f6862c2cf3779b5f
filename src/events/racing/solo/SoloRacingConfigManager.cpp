#include "events/racing/solo/SoloRacingConfigManager.h"

#include <algorithm>

namespace Config {

bool SoloRacingConfigManager::IsSound() const {
    auto isRaceSound = [this](const SoloRacingReward& race) {
        return race.RewardId.size() == race.RewardNum.size() && race.RobotLevel.size() <= race.RobotNum.size() &&
               std::ranges::all_of(race.RobotNum, [this](int id) { return SoloRacingRobotList.Find(id) != nullptr; });
    };
    auto isRobotSound = [this](const SoloRacingRobot& robot) {
        return Game::RobotTimeline::IsSound({robot.AddRange, robot.TimeRange}, SoloRacingScoreList);
    };
    return !SoloRacingGlobalList.IsEmpty() && !SoloRacingRobotList.IsEmpty() &&
           SoloRacingRewardList.Find(SoloRacingReward::FirstId) &&
           std::ranges::all_of(SoloRacingRewardList, isRaceSound) &&
           std::ranges::all_of(SoloRacingRobotList, isRobotSound);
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
