#include "events/racing/coin/CoinRaceRacingConfigManager.h"

namespace Config {

bool CoinRaceRacingConfigManager::DropBadRows() {
    return Game::DropBadRobots(CoinRaceRacingRobotList, CoinRaceRacingScoreList) &&
           CoinRaceRacingRewardList.Keep(
               [](const CoinRaceRacingReward& race) { return race.Collect >= 1 && race.IsSound(); });
}

}
