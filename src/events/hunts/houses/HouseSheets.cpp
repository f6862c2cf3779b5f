#include "events/hunts/houses/HouseSheets.h"

#include <algorithm>
#include <map>

#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/score/EnergyMeter.h"

namespace Game {

// --- Tools

int ToolPrice::After(int filledBars) const {
    constexpr int withoutTable = 100;
    return Energy.empty() || Limit.empty() ? withoutTable : EnergyMeter::PriceAfter(filledBars, Limit, Energy);
}

bool ToolPrice::IsSound() const {
    return std::ranges::all_of(Energy, [](int price) { return price > 0; });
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

// Each house of a group has a view of its own, so none is left out but those behind the last view.
bool HouseSheets::DropBadHouses(const std::vector<int>& places, eProductType product) {
    StoreList.Keep([product](const HousePack& pack) {
        return PackRows::AreContents(pack.RewardId, pack.RewardCount) && PackRows::IsShopRowOf(product, pack.ShopId);
    });
    std::map<int, size_t> count;  // of each group's houses so far
    LevelList.Keep([&](const HouseLevel& level) { return count[level.PayLevelGroup]++ < places.size(); });
    count.clear();
    Config::Mend(LevelList, [&](HouseLevel& level) { return MendHouse(level, places[count[level.PayLevelGroup]++]); });
    return !LevelList.IsEmpty();
}

// What cannot be given is nothing, and a wrong number of places stands for all that the view has.
bool HouseSheets::MendHouse(HouseLevel& level, int places) {
    bool isMended = PackRows::DropBadContents(level.FinishReward, level.FinishRewardCount);
    if (level.ItemCount < 1 || level.ItemCount > places) {
        level.ItemCount = places;
        isMended = true;
    }
    level.RandomRewardCount.resize(std::max(level.RandomReward.size(), level.RandomRewardCount.size()));
    for (size_t i = 0; i < level.RandomReward.size(); ++i) {
        int& reward = level.RandomReward[i];
        if (reward == 0 || PackRows::AreContents({reward}, {level.RandomRewardCount[i]})) continue;
        reward = 0;
        isMended = true;
    }
    return isMended;
}

// --- The editions

namespace {

// A full bar always brings something.
bool MendRules(HouseHuntConfig& rules) {
    const bool bringsNothing = rules.HammerCount < 1;
    if (bringsNothing) rules.HammerCount = 1;
    return PackRows::DropBadContents(rules.Reward, rules.Count) || bringsNothing;
}

}

int TreasureHuntConfigManager::PriceOfTools(int /*group*/, int filledBars) const {
    return ActivityList.IsEmpty() ? ToolPrice().After(filledBars) : ActivityList.First()->After(filledBars);
}

bool TreasureHuntConfigManager::DropBadRows() {
    Config::Mend(ActivityList, MendRules);
    Config::Mend(ActivityList, [](TreasureHuntActivityConfig& rules) {
        return EnergyMeter::DropFreePrices(rules.Limit, rules.Energy);
    });
    return ActivityList.Keep([](const TreasureHuntActivityConfig& rules) { return rules.IsSound(); }) &&
           DropBadHouses({4, 6, 8, 9, 11, 12, 14, 24}, eProductType::TreasureHuntGift);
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

bool LuckyGoldenEggConfigManager::DropBadRows() {
    Config::Mend(SettingList, [](LuckyGoldenEggSetting& setting) {
        return EnergyMeter::DropFreePrices(setting.Limit, setting.Energy);
    });
    SettingList.Keep([](const LuckyGoldenEggSetting& setting) { return setting.IsSound(); });
    Config::Mend(ActivityList, MendRules);
    return !ActivityList.IsEmpty() && DropBadHouses({4, 6, 8, 9, 10, 12, 15, 24}, eProductType::LuckyGoldenEgg);
}

}
