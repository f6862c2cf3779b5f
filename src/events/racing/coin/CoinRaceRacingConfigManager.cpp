#include "events/racing/coin/CoinRaceRacingConfigManager.h"

namespace Config {

bool CoinRaceRacingConfigManager::DropBadRows() {
    return Game::DropBadRobots(CoinRaceRacingRobotList, CoinRaceRacingScoreList) &&
           Game::DropBadRaces(CoinRaceRacingRewardList);
}

}
