#include "events/racing/regatta/CityExpressConfigManager.h"

#include <algorithm>

namespace Config {

// A race that is left out ends the regatta early.
bool CityExpressConfigManager::DropBadRows() {
    CityExpressRewardConfigList.Keep([](const auto& row) { return row.RewardId.size() == row.RewardNum.size(); });
    auto hasPrize = [this](int id) { return CityExpressRewardConfigList.Find(id) != nullptr; };
    CityExpressRoundConfigList.Keep([&](const CityExpressRoundConfig& round) {
        return round.MaxScore > 0 && std::ranges::all_of(round.RewardConfigId, hasPrize);
    });
    return CityExpressRoundConfigList.Find(1) != nullptr;
}

Game::ResList CityExpressConfigManager::GetRewardsByRank(int round, int rank) const {
    const CityExpressRoundConfig* race = CityExpressRoundConfigList.Find(round);
    if (!race || rank < 1 || static_cast<size_t>(rank) > race->RewardConfigId.size()) return {};
    const CityExpressRewardConfig* prize =
        CityExpressRewardConfigList.Find(race->RewardConfigId[static_cast<size_t>(rank) - 1]);
    return prize ? Game::ResData::FromLists(prize->RewardId, prize->RewardNum) : Game::ResList{};
}

}
