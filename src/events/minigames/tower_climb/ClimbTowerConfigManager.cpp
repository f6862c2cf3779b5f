#include "events/minigames/tower_climb/ClimbTowerConfigManager.h"

#include "events/kit/model/SheetRows.h"

namespace Config {

const ClimbTowerSetting& ClimbTowerConfigManager::GetSettingConfig(int group) const {
    const auto rows = Game::RowsOfGroup(ClimbTowerSettingList, &ClimbTowerSetting::PlayLevel, {group});
    return rows.empty() ? ClimbTowerSettingList.Blank() : *rows.back();
}

ClimbTowerConfigManager::Levels ClimbTowerConfigManager::GetRewardConfig(int group, bool isPay) const {
    Levels levels = Game::RowsOfGroup(ClimbTowerRewardList, &ClimbTowerReward::PayLevel, {group});
    std::erase_if(levels, [isPay](const ClimbTowerReward* level) { return level->IsPay != isPay; });
    return levels;
}

void ClimbTowerConfigManager::Check(Game::SheetCheck& check) {
    using Setting = ClimbTowerSetting;
    using Level = ClimbTowerReward;
    constexpr size_t windows = 4;
    check.HasRows(ClimbTowerSettingList);
    for (auto list : {&Setting::RewardItem, &Setting::RewardNum, &Setting::PayRewardItem, &Setting::PayRewardNum})
        check.Entries(ClimbTowerSettingList, list, 1);
    check.AboveZero(ClimbTowerSettingList, &Setting::FirstPayDiamond, &Setting::PayDiamond);
    check.HasRows(ClimbTowerRewardList);
    check.Counted(ClimbTowerRewardList, &Level::Id, &Level::PayLevel, &Level::IsPay);
    check.Entries(ClimbTowerRewardList, &Level::RewardItem, windows);
    check.Pairs(ClimbTowerRewardList, &Level::RewardItem, &Level::RewardNum);
    check.Pairs(ClimbTowerRewardList, &Level::RewardItem, &Level::Weight);
    check.Each(ClimbTowerRewardList, &Level::Weight, "above 1 for each thing",
               [](const Ints& weights) { return std::ranges::all_of(weights, [](int weight) { return weight > 1; }); });
    check.Each(ClimbTowerRewardList, &Level::PayLevel, "a group with both climbs", [this](int group) {
        return !GetRewardConfig(group, /*isPay=*/false).empty() && !GetRewardConfig(group, /*isPay=*/true).empty();
    });
}

}
