#include "events/melon/MelonSheets.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"
#include "events/kit/model/SheetRows.h"

namespace Game {

using Config::GameConfigManager;

namespace {

template <class Row>
Config::Table<Row> SheetOrNone(const char* key) {
    return key ? Config::Table<Row>(key) : Config::Table<Row>();
}

}

MelonSheets::MelonSheets(const CommonKeys& keys)
    : FirstTimeRewardList(keys.firstTime),
      MergeRewardList(keys.mergeReward),
      PackageList(keys.package),
      DeleItemList(SheetOrNone<MelonDeleItemConfig>(keys.deletable)),
      OrderRewardList(SheetOrNone<MelonOrderReward>(keys.orderReward)),
      ProductList(SheetOrNone<MelonProductConfig>(keys.product)),
      ProductAttenuationList(SheetOrNone<MelonProductAttenuationConfig>(keys.attenuation)) {}

void MelonSheets::CheckRewards(SheetCheck& check) {
    using First = MelonFirstTimeRewardConfig;
    using Merge = MelonMergeRewardConfig;
    using Order = MelonOrderReward;
    using Pack = MelonPackageConfig;
    check.Rewards(FirstTimeRewardList, &First::RewardId, &First::RewardNum);
    check.Reward(FirstTimeRewardList, &First::UnlockRewardId, &First::UnlockRewardNum);
    check.Rewards(MergeRewardList, &Merge::RewardId, &Merge::RewardNum);
    check.Each(OrderRewardList, &Order::OrderPriceMax, "rising",
               [](const Config::Ints& bounds) { return std::ranges::is_sorted(bounds); });
    check.Each(OrderRewardList, &Order::RewardCardId, "a card for each band", [](const Order& row) {
        auto isCard = [](int id) { return id < 1 || PackRows::IsKnown(id); };
        return row.RewardCardId.size() >= row.OrderPriceMax.size() &&
               row.RewardCardNumber.size() >= row.OrderPriceMax.size() && std::ranges::all_of(row.RewardCardId, isCard);
    });
    if (!HaveSteps()) check.Goods(PackageList, &Pack::RewardId, &Pack::RewardNum);
}

bool MelonSheets::IsEmptyOrItem(int cell) {
    return cell == -1 || GameConfigManager::GetItemConfig(cell);
}

bool MelonSheets::HasItems(int line) {
    return !GameConfigManager::GetMergeInLineItems(line).empty();
}

// A plain pack gives its first step, a pair its first two.
void MelonSheets::CheckSteps(SheetCheck& check, const Config::Table<MelonPackageReward>& steps) const {
    check.Goods(steps, &MelonPackageReward::RewardId, &MelonPackageReward::RewardNum);
    check.Entries(PackageList, &MelonPackageConfig::RewardId, 1);
    check.Names(PackageList, &MelonPackageConfig::RewardId, steps);
    check.Each(PackageList, &MelonPackageConfig::RewardId, "a paid step and a free one",
               [this](const MelonPackageConfig& row) {
                   const std::vector<MelonPackStep> taken = StepsOf(row);
                   return row.GiftType != MelonPackageConfig::pair || (taken.size() > 1 && taken[1].shopId == 0);
               });
}

const MelonMergeRewardConfig* MelonSheets::MergeRewardOf(const Config::TableMergeItem& made) const {
    return MergeRewardList.Find(made.id);
}

const MelonFirstTimeRewardConfig* MelonSheets::FirstPrizeOf(const Config::TableMergeItem& made) const {
    return FirstTimeRewardList.Find(made.id);
}

const MelonProductConfig* MelonSheets::ProducerOf(int itemId) const {
    const auto* row = std::ranges::find(ProductList, itemId, &MelonProductConfig::ItemId);
    return row == ProductList.end() ? nullptr : row;
}

float MelonSheets::GetProductAttenuationConfig(int dayProductCount) const {
    float factor = 1;
    for (const MelonProductAttenuationConfig& row : ProductAttenuationList)
        if (row.ProductCount <= dayProductCount) factor = row.TotalWeightMulti;
    return factor;
}

std::vector<MelonPackStep> MelonSheets::StepsOf(const MelonPackageConfig& package) const {
    return {{package.Id, package.ShopId, ResData::FromLists(package.RewardId, package.RewardNum)}};
}

std::vector<MelonPackStep> MelonSheets::StepsAmong(const Config::Table<MelonPackageReward>& rows,
                                                   const MelonPackageConfig& package) {
    constexpr int paid = 2;
    std::vector<MelonPackStep> steps;
    for (const MelonPackageReward* row : RowsNamed(rows, package.RewardId))
        steps.push_back({row->Id, row->ConsumeType == paid ? int{row->ShopId} : 0,
                         ResData::FromLists(row->RewardId, row->RewardNum)});
    if (package.GiftType != MelonPackageConfig::pair && steps.size() > 1) steps.resize(1);
    return steps;
}

MelonBoardSheets::MelonBoardSheets(const Keys& keys)
    : MelonSheets({keys.firstTime, keys.mergeReward, keys.package, keys.deletable, keys.orderReward, keys.product,
                   keys.attenuation}),
      ConfigList(keys.config),
      SmallBoardList(keys.smallBoard),
      BigBoardList(keys.bigBoard) {}

void MelonBoardSheets::Check(SheetCheck& check) {
    check.HasRows(ConfigList);
    check.Each(ConfigList, &MelonConfig::LineId, "a line of melons", HasItems);
    CheckBoard(check, SmallBoardList);
    CheckBoard(check, BigBoardList);
    CheckRewards(check);
}

SummerWatermelonTwoConfigManager::SummerWatermelonTwoConfigManager()
    : MelonBoardSheets({.config = "summerwatermelontwoconfig",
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
