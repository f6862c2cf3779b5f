#include "events/hunts/houses/HouseSheets.h"

#include <algorithm>
#include <map>

#include "events/kit/model/SheetRows.h"
#include "events/kit/score/EnergyMeter.h"

namespace Game {

// --- Tools

int ToolPrice::After(int filledBars) const {
    constexpr int withoutTable = 100;
    return Energy.empty() || Limit.empty() ? withoutTable : EnergyMeter::PriceAfter(filledBars, Limit, Energy);
}

// --- Houses

std::vector<const HouseLevel*> HouseSheets::LevelsOf(int group) const {
    return RowsOfGroup(LevelList, &HouseLevel::PayLevelGroup, {group, 0});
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
            if (level.RandomReward[i] > 0 &&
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

template <class Row>
void CheckPrices(SheetCheck& check, const Config::Table<Row>& prices) {
    check.AboveZero(prices, &ToolPrice::Energy);
    check.Each(prices, &ToolPrice::Limit, "one for each price, or none", [](const ToolPrice& price) {
        return price.Limit.empty() || price.Energy.empty() || price.Limit.size() == price.Energy.size();
    });
}

template <class Rules>
void CheckRules(SheetCheck& check, Config::Table<Rules>& rules) {
    check.HasRows(rules);
    check.Hours(rules, &HouseHuntConfig::PreheatTime);
    check.AboveZero(rules, &HouseHuntConfig::HammerCount);
    check.Rewards(rules, &HouseHuntConfig::Reward, &HouseHuntConfig::Count);
}

}

int TreasureHuntConfigManager::PriceOfTools(int /*group*/, int filledBars) const {
    return ActivityList.IsEmpty() ? ToolPrice().After(filledBars) : ActivityList[0].After(filledBars);
}

void TreasureHuntConfigManager::Check(SheetCheck& check) {
    CheckRules(check, ActivityList);
    CheckPrices(check, ActivityList);
    CheckHouses(check, {4, 6, 8, 9, 11, 12, 14, 24}, eProductType::TreasureHuntGift);
}

// A later row of a group replaces an earlier one.
const LuckyGoldenEggSetting* LuckyGoldenEggConfigManager::GetSettingConfig(int group) const {
    const auto rows = RowsOfGroup(SettingList, &LuckyGoldenEggSetting::PayLevel, {group});
    return rows.empty() ? nullptr : rows.back();
}

int LuckyGoldenEggConfigManager::PriceOfTools(int group, int filledBars) const {
    const LuckyGoldenEggSetting* setting = GetSettingConfig(group);
    return setting ? setting->After(filledBars) : ToolPrice().After(filledBars);
}

void LuckyGoldenEggConfigManager::Check(SheetCheck& check) {
    CheckRules(check, ActivityList);
    CheckPrices(check, SettingList);
    CheckHouses(check, {4, 6, 8, 9, 10, 12, 15, 24}, eProductType::LuckyGoldenEgg);
}

}
