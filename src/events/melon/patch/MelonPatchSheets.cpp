#include "events/melon/patch/MelonPatchSheets.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"

namespace Game {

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

void SummerWatermelonConfigManager::Check(SheetCheck& check) {
    check.HasRows(ConfigList);
    check.Each(ConfigList, &MelonPatchConfig::LineId, "a line of melons", HasItems);
    CheckRewards(check);
    check.AboveZero(ProductList, &MelonProductConfig::MaxWeight);
    check.Pairs(ProductList, &MelonProductConfig::Weight, &MelonProductConfig::OutPut);
    check.Sorted(ProductAttenuationList, &MelonProductAttenuationConfig::ProductCount);
    check.AboveZero(ProductAttenuationList, &MelonProductAttenuationConfig::TotalWeightMulti);
}

}
