#include "events/hunts/houses/HouseSheets.h"

#include <algorithm>
#include <map>

#include "events/kit/score/EnergyMeter.h"

namespace Game {

// --- Tools

int ToolPrice::After(int filledBars) const {
    constexpr int withoutTable = 100;
    return Energy.empty() || Limit.empty() ? withoutTable : EnergyMeter::PriceAfter(filledBars, Limit, Energy);
}

// --- Houses

std::vector<const HouseLevel*> HouseSheets::LevelsOf(int group) const {
    auto of = [this](int wanted) {
        return LevelList.Where([wanted](const HouseLevel& level) { return level.PayLevelGroup == wanted; });
    };
    std::vector<const HouseLevel*> levels = of(group);
    if (levels.empty()) levels = of(0);
    return levels.empty() && !LevelList.IsEmpty() ? of(LevelList.First()->PayLevelGroup) : levels;
}

void HouseSheets::CheckHouses(SheetCheck& check, const std::vector<int>& places, eProductType product) {
    check.HasRows(LevelList);
    std::map<int, size_t> count;  // of each group's houses so far
    check.Each(LevelList, &HouseLevel::ItemCount, "places that a view has", [&](const HouseLevel& level) {
        const size_t house = count[level.PayLevelGroup]++;
        return house < places.size() && level.ItemCount >= 1 && level.ItemCount <= places[house];
    });
    check.Rewards(LevelList, &HouseLevel::FinishReward, &HouseLevel::FinishRewardCount);
    check.Each(LevelList, &HouseLevel::RandomReward, "known rewards, or 0", [](const HouseLevel& level) {
        for (size_t i = 0; i < level.RandomReward.size(); ++i) {
            const bool hasCount = i < level.RandomRewardCount.size();
            if (level.RandomReward[i] != 0 &&
                !(hasCount && PackRows::AreContents({level.RandomReward[i]}, {level.RandomRewardCount[i]})))
                return false;
        }
        return true;
    });
    check.Goods(StoreList, &HousePack::RewardId, &HousePack::RewardCount);
    check.ShopRows(StoreList, &HousePack::ShopId, product);
}

// --- The editions

namespace {

template <class Rules>
void CheckRules(SheetCheck& check, Config::Table<Rules>& rules) {
    check.HasRows(rules);
    check.AboveZero(rules, &HouseHuntConfig::HammerCount);
    check.Rewards(rules, &HouseHuntConfig::Reward, &HouseHuntConfig::Count);
}

}

int TreasureHuntConfigManager::PriceOfTools(int /*group*/, int filledBars) const {
    return ActivityList.IsEmpty() ? ToolPrice().After(filledBars) : ActivityList.First()->After(filledBars);
}

void TreasureHuntConfigManager::Check(SheetCheck& check) {
    CheckRules(check, ActivityList);
    check.Each(ActivityList, &ToolPrice::Energy, "prices above 0", EnergyMeter::ArePrices);
    CheckHouses(check, {4, 6, 8, 9, 11, 12, 14, 24}, eProductType::TreasureHuntGift);
}

// A later row of a group replaces an earlier one. Groups without a row have that of the first group.
const LuckyGoldenEggSetting* LuckyGoldenEggConfigManager::GetSettingConfig(int group) const {
    if (SettingList.IsEmpty()) return nullptr;
    auto latest = [this](int wanted) {
        auto rows = SettingList.Where([wanted](const LuckyGoldenEggSetting& row) { return row.PayLevel == wanted; });
        return rows.empty() ? nullptr : rows.back();
    };
    const LuckyGoldenEggSetting* own = latest(group);
    return own ? own : latest(SettingList.First()->PayLevel);
}

int LuckyGoldenEggConfigManager::PriceOfTools(int group, int filledBars) const {
    const LuckyGoldenEggSetting* setting = GetSettingConfig(group);
    return setting ? setting->After(filledBars) : ToolPrice().After(filledBars);
}

void LuckyGoldenEggConfigManager::Check(SheetCheck& check) {
    CheckRules(check, ActivityList);
    check.Each(SettingList, &ToolPrice::Energy, "prices above 0", EnergyMeter::ArePrices);
    CheckHouses(check, {4, 6, 8, 9, 10, 12, 15, 24}, eProductType::LuckyGoldenEgg);
}

}
