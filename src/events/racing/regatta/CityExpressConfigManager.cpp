#include "events/racing/regatta/CityExpressConfigManager.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"

namespace Config {

bool CityExpressConfigManager::DropBadRows() {
    Mend(CityExpressRewardConfigList,
         [](auto& prize) { return Game::PackRows::DropBadContents(prize.RewardId, prize.RewardNum); });
    return CityExpressRoundConfigList.Keep([](const auto& race) { return race.Id > 0 && race.MaxScore > 0; }) &&
           KeepRising(CityExpressRoundConfigList, &CityExpressRoundConfig::Id);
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
    const CityExpressRoundConfig* race = FindNearest(CityExpressRoundConfigList, round);
    if (!race || rank < 1 || static_cast<size_t>(rank) > race->RewardConfigId.size()) return {};
    const int id = race->RewardConfigId[static_cast<size_t>(rank) - 1];
    const CityExpressRewardConfig* prize = id > 0 ? FindNearest(CityExpressRewardConfigList, id) : nullptr;
    return prize ? Game::ResData::FromLists(prize->RewardId, prize->RewardNum) : Game::ResList{};
}

}
