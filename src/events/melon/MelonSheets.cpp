#include "events/melon/MelonSheets.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"

namespace Game {

using Config::GameConfigManager;

MelonSheets::MelonSheets(const Keys& keys)
    : ConfigList(keys.config),
      ProductList(keys.product),
      FirstTimeRewardList(keys.firstTime),
      DeleItemList(keys.deletable),
      MergeRewardList(keys.mergeReward),
      ProductAttenuationList(keys.attenuation),
      PackageList(keys.package),
      SmallBoardList(keys.smallBoard),
      BigBoardList(keys.bigBoard),
      OrderRewardList(keys.orderReward) {}

bool MelonSheets::IsSound() const {
    using std::ranges::all_of;
    const MelonConfig* rules = ConfigList.First();
    if (!rules || GameConfigManager::GetMergeInLineItems(rules->LineId).empty()) return false;
    auto isItem = [](int id) { return GameConfigManager::GetItemConfig(id) != nullptr; };
    auto isReward = [&](int id) { return UserData::IsResource(id) || isItem(id); };
    auto arePairs = [](const auto& row) { return row.RewardId.size() == row.RewardNum.size(); };
    auto hasPrize = [&](const Config::TableMergeItem* item) { return FirstTimeRewardList.Find(item->id) != nullptr; };
    auto isBand = [&](const MelonOrderReward& row) {
        return row.RewardCardId.size() >= row.OrderPriceMax.size() &&
               row.RewardCardNumber.size() >= row.OrderPriceMax.size() && std::ranges::is_sorted(row.OrderPriceMax) &&
               all_of(row.RewardCardId, isItem);
    };
    auto isStep = [](const MelonPackStep& step) { return !step.rewards.empty(); };
    auto isPack = [&](const MelonPackageConfig& row) {
        auto steps = StepsOf(row);
        return !steps.empty() && steps.front().shopId > 0 && all_of(steps, isStep);
    };
    return all_of(GameConfigManager::GetMergeInLineItems(rules->LineId), hasPrize) &&
           all_of(GameConfigManager::GetMergeInLineItems(rules->LineIdChild), hasPrize) &&
           all_of(FirstTimeRewardList, arePairs) &&
           all_of(MergeRewardList, [&](const auto& row) { return arePairs(row) && all_of(row.RewardId, isReward); }) &&
           all_of(OrderRewardList, isBand) && all_of(PackageList, isPack);
}

std::vector<MelonPackStep> MelonSheets::StepsOf(const MelonPackageConfig& package) const {
    return {{package.Id, package.ShopId, ResData::FromLists(package.RewardId, package.RewardNum)}};
}

std::vector<MelonPackStep> MelonStepSheets::StepsOf(const MelonPackageConfig& package) const {
    constexpr int paid = 2;
    std::vector<MelonPackStep> steps;
    for (int id : package.RewardId)
        if (const MelonPackageReward* row = PackageRewardList.Find(id))
            steps.push_back({row->Id, row->ConsumeType == paid ? int{row->ShopId} : 0,
                             ResData::FromLists(row->RewardId, row->RewardNum)});
    return steps;
}

SummerWatermelonTwoConfigManager::SummerWatermelonTwoConfigManager()
    : MelonSheets({.config = "summerwatermelontwoconfig",
                   .product = "summerwatermelontwoproductconfig",
                   .firstTime = "summerwatermelontwofirsttimerewardconfig",
                   .deletable = "summerwatermelontwodeleitemconfig",
                   .mergeReward = "summerwatermelontwomergerewardconfig",
                   .attenuation = "summerwatermelontwoproductattenuationconfig",
                   .package = "summerwatermelontwopackageconfig",
                   .smallBoard = "smallboardgrid",
                   .bigBoard = "bigboardgrid",
                   .orderReward = "orderreward"}) {}

SummerWatermelonThreeConfigManager::SummerWatermelonThreeConfigManager()
    : MelonStepSheets({.config = "summerwatermelonthreeconfig",
                       .product = "summerwatermelonthreeproductconfig",
                       .firstTime = "summerwatermelonthreefirsttimerewardconfig",
                       .deletable = "summerwatermelonthreedeleitemconfig",
                       .mergeReward = "summerwatermelonthreemergerewardconfig",
                       .attenuation = "summerwatermelonthreeproductattenuationconfig",
                       .package = "summerwatermelonthreepackageconfig",
                       .smallBoard = "smallboardgridthree",
                       .bigBoard = "bigboardgridthree",
                       .orderReward = "orderrewardthree"},
                      "summerwatermelonthreepackagereward") {}

SummerWatermelonFiveConfigManager::SummerWatermelonFiveConfigManager()
    : MelonStepSheets({.config = "summerwatermelonfiveconfig",
                       .product = "summerwatermelonfiveproductconfig",
                       .firstTime = "summerwatermelonfivefirsttimerewardconfig",
                       .deletable = "summerwatermelonfivedeleitemconfig",
                       .mergeReward = "summerwatermelonfivemergerewardconfig",
                       .attenuation = "summerwatermelonfiveproductattenuationconfig",
                       .package = "summerwatermelonfivepackageconfig",
                       .smallBoard = "smallboardgridfive",
                       .bigBoard = "bigboardgridfive",
                       .orderReward = "orderrewardfive"},
                      "summerwatermelonfivepackagereward") {}

}
