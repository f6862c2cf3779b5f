#include "events/hunts/houses/HouseSheets.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"
#include "events/kit/score/EnergyMeter.h"

namespace Game {

using std::ranges::all_of;

// --- Tools

int ToolPrice::After(int filledBars) const {
    constexpr int withoutTable = 100;
    return Energy.empty() || Limit.empty() ? withoutTable : EnergyMeter::PriceAfter(filledBars, Limit, Energy);
}

bool ToolPrice::IsSound() const {
    return Energy.size() >= Limit.size() && all_of(Energy, [](int price) { return price > 0; });
}

// --- Houses

std::vector<const HouseLevel*> HouseSheets::LevelsOf(int group) const {
    auto own = LevelList.Where([group](const HouseLevel& level) { return level.PayLevelGroup == group; });
    return own.empty() ? LevelList.Where([](const HouseLevel& level) { return level.PayLevelGroup == 0; }) : own;
}

bool HouseSheets::AreSound(const std::vector<int>& places, eProductType product) const {
    const HouseHuntConfig* rules = Rules();
    if (!rules || rules->HammerCount < 1 || !PackRows::AreContents(rules->Reward, rules->Count)) return false;
    if (LevelsOf(0).empty()) return false;

    auto areSoundFinds = [](const HouseLevel& level) {
        return level.RandomReward.size() <= level.RandomRewardCount.size() &&
               PackRows::AreContents(level.FinishReward, level.FinishRewardCount);
    };
    for (const HouseLevel& first : LevelList) {
        const std::vector<const HouseLevel*> levels = LevelsOf(first.PayLevelGroup);
        if (levels.size() > places.size()) return false;
        for (size_t i = 0; i < levels.size(); ++i)
            if (levels[i]->ItemCount != places[i] || levels[i]->UnderLimit > places[i] || !areSoundFinds(*levels[i]))
                return false;
    }
    return all_of(StoreList, [product](const HousePack& pack) {
        return PackRows::AreContents(pack.RewardId, pack.RewardCount) && PackRows::IsShopRowOf(product, pack.ShopId);
    });
}

// --- The editions

int TreasureHuntConfigManager::PriceOfTools(int /*group*/, int filledBars) const {
    return ActivityList.IsEmpty() ? ToolPrice().After(filledBars) : ActivityList.First()->After(filledBars);
}

bool TreasureHuntConfigManager::IsSound() const {
    return AreSound({4, 6, 8, 9, 11, 12, 14, 24}, eProductType::TreasureHuntGift) && ActivityList.First()->IsSound();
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

bool LuckyGoldenEggConfigManager::IsSound() const {
    return AreSound({4, 6, 8, 9, 10, 12, 15, 24}, eProductType::LuckyGoldenEgg) &&
           all_of(SettingList, [](const LuckyGoldenEggSetting& setting) { return setting.IsSound(); });
}

}
