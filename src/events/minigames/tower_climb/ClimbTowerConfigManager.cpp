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

// Every level has something for each of the four windows, and no group lacks one of its climbs.
bool ClimbTowerConfigManager::IsSound() const {
    using std::ranges::all_of;
    constexpr size_t windows = 4;
    auto isSoundLevel = [](const ClimbTowerReward& row) {
        const size_t entries = row.RewardItem.size();
        return row.Id > 0 && entries >= windows && row.RewardNum.size() == entries && row.Weight.size() == entries &&
               all_of(row.Weight, [](int weight) { return weight > 1; });
    };
    auto isSoundSetting = [](const ClimbTowerSetting& row) {
        return !row.RewardItem.empty() && !row.RewardNum.empty() && !row.PayRewardItem.empty() &&
               !row.PayRewardNum.empty() && row.FirstPayDiamond > 0 && row.PayDiamond > 0;
    };
    return !ClimbTowerSettingList.IsEmpty() && all_of(ClimbTowerSettingList, isSoundSetting) &&
           all_of(ClimbTowerRewardList, isSoundLevel) && !GetRewardConfig(0, /*isPay=*/false).empty() &&
           !GetRewardConfig(0, /*isPay=*/true).empty();
}

}
