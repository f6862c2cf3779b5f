#include "events/melon/MelonSheets.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/packs/PackRows.h"
#include "game/economy/UserData.h"

namespace Game {

using Config::GameConfigManager;

namespace {

template <class Row>
Config::Table<Row> SheetOrNone(const char* key) {
    return key ? Config::Table<Row>(key) : Config::Table<Row>();
}

// An item that is found without a prize still belongs to the album.
bool MendFinds(MelonFirstTimeRewardConfig& row) {
    const bool isMended = PackRows::DropBadContents(row.RewardId, row.RewardNum);
    if (row.UnlockRewardId == 0 || PackRows::AreContents({row.UnlockRewardId}, {row.UnlockRewardNum})) return isMended;
    row.UnlockRewardId = 0;
    row.UnlockRewardNum = 0;
    return true;
}

// Orders of that difficulty bring nothing, and the others of the slot what they should.
template <class Test>
void DropCards(Config::Table<MelonOrderReward>& rows, Test isUnknown) {
    Config::Mend(rows, [isUnknown](MelonOrderReward& row) {
        auto isBad = [isUnknown](int id) { return id > 0 && isUnknown(id); };
        const bool hasBad = std::ranges::any_of(row.RewardCardId, isBad);
        std::ranges::replace_if(row.RewardCardId, isBad, 0);
        return hasBad;
    });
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

void MelonSheets::DropBadRewards() {
    auto isUnknown = [](int id) { return !UserData::IsResource(id) && !GameConfigManager::GetItemConfig(id); };
    auto isBand = [](const MelonOrderReward& row) {
        return row.RewardCardId.size() >= row.OrderPriceMax.size() &&
               row.RewardCardNumber.size() >= row.OrderPriceMax.size() && std::ranges::is_sorted(row.OrderPriceMax);
    };
    auto isInShop = [](int shopId) { return Config::GlobalConfigManager::GetTableShopByID(shopId) != nullptr; };
    auto isPack = [&](const MelonPackageConfig& row) {
        if (!HaveSteps()) return isInShop(row.ShopId) && PackRows::AreContents(row.RewardId, row.RewardNum);
        const std::vector<MelonPackStep> steps = StepsOf(row);
        const bool isWhole = row.GiftType != MelonPackageConfig::pair || steps.size() == row.RewardId.size();
        return !steps.empty() && isWhole && isInShop(steps.front().shopId);
    };
    Config::Mend(FirstTimeRewardList, MendFinds);
    Config::Mend(MergeRewardList,
                 [](MelonMergeRewardConfig& row) { return PackRows::DropBadContents(row.RewardId, row.RewardNum); });
    DropCards(OrderRewardList, isUnknown);
    OrderRewardList.Keep(isBand);
    PackageList.Keep(isPack);
}

void MelonSheets::DropBadSteps(Config::Table<MelonPackageReward>& steps) {
    steps.Keep([](const MelonPackageReward& step) { return PackRows::AreContents(step.RewardId, step.RewardNum); });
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
    for (int id : package.RewardId)
        if (const MelonPackageReward* row = rows.Find(id))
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

bool MelonBoardSheets::DropBadRows() {
    // The album knows the melons, too.
    Config::Mend(ConfigList, [this](MelonConfig& rules) {
        const MelonFirstTimeRewardConfig* first = FirstTimeRewardList.First();
        const Config::TableMergeItem* melon = first ? GameConfigManager::GetItemConfig(first->Id) : nullptr;
        if (!melon || !GameConfigManager::GetMergeInLineItems(rules.LineId).empty()) return false;
        rules.LineId = int{melon->in_line};
        return true;
    });
    const MelonConfig* rules = ConfigList.First();
    if (!rules || GameConfigManager::GetMergeInLineItems(rules->LineId).empty()) return false;
    DropCards(OrderRewardList, [](int id) { return !GameConfigManager::GetItemConfig(id); });
    DropBadRewards();
    FillMissingCells(SmallBoardList);
    FillMissingCells(BigBoardList);
    return true;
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
