#include "events/racing/regatta/CityExpressConfigManager.h"

#include <algorithm>

namespace Config {

bool CityExpressConfigManager::IsSound() const {
    auto isRoundSound = [this](const CityExpressRoundConfig& round) {
        return round.MaxScore > 0 && std::ranges::all_of(round.RewardConfigId, [this](int id) {
                   return CityExpressRewardConfigList.Find(id) != nullptr;
               });
    };
    auto isRewardSound = [](const CityExpressRewardConfig& row) { return row.RewardId.size() == row.RewardNum.size(); };
    return CityExpressRoundConfigList.Find(1) && std::ranges::all_of(CityExpressRoundConfigList, isRoundSound) &&
           std::ranges::all_of(CityExpressRewardConfigList, isRewardSound);
}

Game::ResList CityExpressConfigManager::GetRewardsByRank(int round, int rank) const {
    const CityExpressRoundConfig* race = CityExpressRoundConfigList.Find(round);
    if (!race || rank < 1 || static_cast<size_t>(rank) > race->RewardConfigId.size()) return {};
    const CityExpressRewardConfig* prize =
        CityExpressRewardConfigList.Find(race->RewardConfigId[static_cast<size_t>(rank) - 1]);
    return prize ? Game::ResData::FromLists(prize->RewardId, prize->RewardNum) : Game::ResList{};
}

}
