#include "events/racing/regatta/CityExpressConfigManager.h"

#include <algorithm>

namespace Config {

void CityExpressConfigManager::Check(Game::SheetCheck& check) {
    using Race = CityExpressRoundConfig;
    using Prize = CityExpressRewardConfig;
    check.Hours(CityExpressPreheatConfigList, &CityExpressPreheatConfig::PreheatTime);
    check.HasRow(CityExpressRoundConfigList, Race::FirstId);
    check.AboveZero(CityExpressRoundConfigList, &Race::MaxScore);
    check.Entries(CityExpressRoundConfigList, &Race::RobotConfigId, 0, CityExpressRobotNameConfigList.Count());
    check.Each(CityExpressRoundConfigList, &Race::RewardConfigId, "prizes, or 0", [this](const Ints& prizes) {
        return std::ranges::all_of(prizes, [this](int id) { return id < 1 || CityExpressRewardConfigList.Find(id); });
    });
    check.Rewards(CityExpressRewardConfigList, &Prize::RewardId, &Prize::RewardNum);
}

Game::ResList CityExpressConfigManager::GetRewardsByRank(int round, int rank) const {
    const CityExpressRoundConfig* race = CityExpressRoundConfigList.Find(round);
    if (!race || rank < 1 || static_cast<size_t>(rank) > race->RewardConfigId.size()) return {};
    const int id = race->RewardConfigId[static_cast<size_t>(rank) - 1];
    const CityExpressRewardConfig* prize = CityExpressRewardConfigList.Find(id);
    return prize ? Game::ResData::FromLists(prize->RewardId, prize->RewardNum) : Game::ResList{};
}

}
