#include "events/racing/coin/CoinRaceRacingConfigManager.h"

#include "events/racing/rounds/RaceChain.h"

namespace Config {

// A group without its first race cannot begin.
bool CoinRaceRacingConfigManager::DropBadRows() {
    CoinRaceRacingRewardList.Keep([this](const CoinRaceRacingReward& race) {
        const CoinRaceRacingRobot* robots = CoinRaceRacingRobotList.Find(race.RobotId);
        return robots && robots->IsSound(CoinRaceRacingScoreList) && race.Collect >= 1 && race.IsSound();
    });
    return CoinRaceRacingRewardList.Keep([this](const CoinRaceRacingReward& race) {
        return Game::RaceChain(CoinRaceRacingRewardList, race.GroupId).Find(race.FirstId) != nullptr;
    });
}

}
