#include "events/melon/patch/MelonPatchSheets.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "config/merge/GameConfigManager.h"

namespace Game {

using Config::GameConfigManager;

SummerWatermelonConfigManager::SummerWatermelonConfigManager()
    : MelonSheets({.firstTime = "summerwatermelonfirsttimerewardconfig",
                   .mergeReward = "summerwatermelonmergerewardconfig",
                   .package = "summerwatermelonpackageconfig",
                   .product = "summerwatermelonproductconfig",
                   .attenuation = "summerwatermelonproductattenuationconfig"}) {}

const MelonMergeRewardConfig* SummerWatermelonConfigManager::MergeRewardOf(const Config::TableMergeItem& made) const {
    const MelonPatchConfig* rules = ConfigList.First();
    if (!rules || made.in_line != rules->LineId) return nullptr;
    const auto* row = std::ranges::find(MergeRewardList, int{made.level}, &MelonMergeRewardConfig::Level);
    return row == MergeRewardList.end() ? nullptr : row;
}

const MelonFirstTimeRewardConfig* SummerWatermelonConfigManager::FirstPrizeOf(
    const Config::TableMergeItem& made) const {
    const auto* row = std::ranges::find(FirstTimeRewardList, int{made.level}, &MelonFirstTimeRewardConfig::Level);
    return row == FirstTimeRewardList.end() ? nullptr : row;
}

bool SummerWatermelonConfigManager::DropBadRows() {
    // A melon that only a later version has is never found. That takes nothing from the others.
    auto isDraw = [](const MelonProductConfig& row) {
        return row.MaxWeight > 0 && row.OutPut.size() == row.Weight.size();
    };
    auto hasMelons = [](const MelonPatchConfig& rules) {
        return !GameConfigManager::GetMergeInLineItems(rules.LineId).empty();
    };
    if (!Config::KeepSettings(*this, &SummerWatermelonConfigManager::ConfigList, hasMelons)) return false;
    DropBadRewards();
    ProductList.Keep(isDraw);
    // Under a factor of nothing, every tap would bring a melon.
    ProductAttenuationList.Keep([](const MelonProductAttenuationConfig& row) { return row.TotalWeightMulti > 0; });
    return true;
}

}
