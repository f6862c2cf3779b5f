#include "events/racing/coin/CoinRaceRacingConfigManager.h"

#include <algorithm>

#include "events/racing/rounds/RaceChain.h"

namespace Config {

bool CoinRaceRacingConfigManager::IsSound() const {
    auto isRaceSound = [this](const CoinRaceRacingReward& race) {
        const CoinRaceRacingRobot* robots = CoinRaceRacingRobotList.Find(race.RobotId);
        return robots && robots->IsSound(CoinRaceRacingScoreList) && race.Collect >= 1 && race.IsSound() &&
               Game::RaceChain(CoinRaceRacingRewardList, race.GroupId).Find(race.FirstId);
    };
    return !CoinRaceRacingGlobalList.IsEmpty() && !CoinRaceRacingRewardList.IsEmpty() &&
           std::ranges::all_of(CoinRaceRacingRewardList, isRaceSound);
}

}
