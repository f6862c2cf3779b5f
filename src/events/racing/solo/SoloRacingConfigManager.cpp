#include "events/racing/solo/SoloRacingConfigManager.h"

#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"

namespace Config {

bool SoloRacingConfigManager::DropBadRows() {
    Game::RobotTimeline::DropBadGroups(SoloRacingScoreList);
    Mend(SoloRacingRobotList, [this](SoloRacingRobot& robot) {
        return Game::RobotTimeline::MendGroupIds(robot.AddRange, SoloRacingScoreList);
    });
    const bool hasRobots = SoloRacingRobotList.Keep([this](const SoloRacingRobot& robot) {
        return Game::RobotTimeline::IsSound({robot.AddRange, robot.TimeRange}, SoloRacingScoreList);
    });
    Mend(SoloRacingRewardList,
         [](SoloRacingReward& race) { return Game::PackRows::DropBadContents(race.RewardId, race.RewardNum); });
    return hasRobots && SoloRacingRewardList.Keep([](const SoloRacingReward& race) {
        return race.Id > 0 && race.Collect > 0 && race.RobotLevel.size() <= race.RobotNum.size();
    });
}

const SoloRacingReward* SoloRacingConfigManager::FindRace(int id) const {
    return FindNearest(SoloRacingRewardList, id);
}

Game::RobotPlan SoloRacingConfigManager::PlanOfRobots(const SoloRacingReward& race, int playerLevel) const {
    int id = 0;
    for (size_t i = 0; i < race.RobotLevel.size(); ++i)
        if (race.RobotLevel[i] < playerLevel) id = race.RobotNum[i];
    const SoloRacingRobot* robot = FindNearest(SoloRacingRobotList, id);
    return robot ? Game::RobotPlan{robot->AddRange, robot->TimeRange} : Game::RobotPlan{};
}

}
