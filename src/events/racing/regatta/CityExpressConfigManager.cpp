#include "events/racing/regatta/CityExpressConfigManager.h"

#include <algorithm>

namespace Config {

void CityExpressConfigManager::Check(Game::SheetCheck& check) {
    using Race = CityExpressRoundConfig;
    using Prize = CityExpressRewardConfig;
    check.Hours(CityExpressPreheatConfigList, &CityExpressPreheatConfig::PreheatTime);
    check.HasRows(CityExpressRoundConfigList);
    check.AboveZero(CityExpressRoundConfigList, &Race::Id, &Race::MaxScore);
    check.Rising(CityExpressRoundConfigList, &Race::Id);
    check.Entries(CityExpressRoundConfigList, &Race::RobotConfigId, 0, CityExpressRobotNameConfigList.Count());
    check.Each(CityExpressRoundConfigList, &Race::RewardConfigId, "prizes, or 0", [this](const Ints& prizes) {
        return std::ranges::all_of(prizes, [this](int id) { return id < 1 || CityExpressRewardConfigList.Find(id); });
    });
    check.Rewards(CityExpressRewardConfigList, &Prize::RewardId, &Prize::RewardNum);
}

const CityExpressRoundConfig* CityExpressConfigManager::RaceAfter(int round) const {
    auto next = std::ranges::find_if(CityExpressRoundConfigList, [round](const auto& race) { return race.Id > round; });
    return next == CityExpressRoundConfigList.end() ? nullptr : next;
}

int CityExpressConfigManager::NumberOf(int round) const {
    return static_cast<int>(
        std::ranges::count_if(CityExpressRoundConfigList, [round](const auto& race) { return race.Id <= round; }));
}

Game::ResList CityExpressConfigManager::GetRewardsByRank(int round, int rank) const {
    const CityExpressRoundConfig* race = CityExpressRoundConfigList.Find(round);
    if (!race || rank < 1 || static_cast<size_t>(rank) > race->RewardConfigId.size()) return {};
    const int id = race->RewardConfigId[static_cast<size_t>(rank) - 1];
    const CityExpressRewardConfig* prize = CityExpressRewardConfigList.Find(id);
    return prize ? Game::ResData::FromLists(prize->RewardId, prize->RewardNum) : Game::ResList{};
}

}
