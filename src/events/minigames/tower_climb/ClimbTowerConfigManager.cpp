#include "events/minigames/tower_climb/ClimbTowerConfigManager.h"

#include <algorithm>

namespace Config {

const ClimbTowerSetting& ClimbTowerConfigManager::GetSettingConfig(int group) const {
    static const ClimbTowerSetting none;
    const std::vector<const ClimbTowerSetting*> rows =
        ClimbTowerSettingList.Where([group](const ClimbTowerSetting& row) { return row.PlayLevel == group; });
    const ClimbTowerSetting* first = ClimbTowerSettingList.First();
    return !rows.empty() ? *rows.back() : first ? *first : none;
}

ClimbTowerConfigManager::Levels ClimbTowerConfigManager::GetRewardConfig(int group, bool isPay) const {
    auto levelsOf = [&](int wanted) {
        return ClimbTowerRewardList.Where(
            [&](const ClimbTowerReward& row) { return row.IsPay == isPay && row.PayLevel == wanted; });
    };
    Levels levels = levelsOf(group);
    auto first = std::ranges::find_if(ClimbTowerRewardList, [&](const auto& row) { return row.IsPay == isPay; });
    return levels.empty() && first != ClimbTowerRewardList.end() ? levelsOf(first->PayLevel) : levels;
}

void ClimbTowerConfigManager::Check(Game::SheetCheck& check) {
    using Setting = ClimbTowerSetting;
    using Level = ClimbTowerReward;
    constexpr size_t windows = 4;
    check.HasRows(ClimbTowerSettingList);
    for (auto list : {&Setting::RewardItem, &Setting::RewardNum, &Setting::PayRewardItem, &Setting::PayRewardNum})
        check.Entries(ClimbTowerSettingList, list, 1);
    check.AboveZero(ClimbTowerSettingList, &Setting::FirstPayDiamond, &Setting::PayDiamond);
    check.AboveZero(ClimbTowerRewardList, &Level::Id);
    check.Entries(ClimbTowerRewardList, &Level::RewardItem, windows);
    check.Pairs(ClimbTowerRewardList, &Level::RewardItem, &Level::RewardNum);
    check.Pairs(ClimbTowerRewardList, &Level::RewardItem, &Level::Weight);
    check.Each(ClimbTowerRewardList, &Level::Weight, "above 1 for each thing",
               [](const Ints& weights) { return std::ranges::all_of(weights, [](int weight) { return weight > 1; }); });
    check.Each(ClimbTowerSettingList, &Setting::PlayLevel, "a group with both climbs", [this](int group) {
        return !GetRewardConfig(group, /*isPay=*/false).empty() && !GetRewardConfig(group, /*isPay=*/true).empty();
    });
}

}
