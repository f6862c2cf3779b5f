#include "store/model/StoreContents.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/PurchaseTrial.h"
#include "store/model/ShopShorthands.h"
#include "store/model/StoreModel.h"

namespace Game {

using Config::GlobalConfigManager;
using Config::TableShop;

const ProductKind* ProductKind::Of(const TableShop& row) {
    bool isAdRemoval = row.id == StoreContents::RemoveAdShopId;
    auto type = isAdRemoval ? eProductType::RemoveAds : static_cast<eProductType>(int(row.productType));
    return Registry<ProductKind>::Find(&ProductKind::type, type);
}

namespace {

constexpr int mergeItemInBundle = 2;

bool AreContents(const Config::Ints& ids, const Config::Ints& counts) {
    return !ids.empty() && ids.size() <= counts.size();
}

// ---- Gems and ad removal

bool HasDiamonds(const TableShop& row) {
    return row.amount > 0;
}

void GrantDiamonds(const TableShop& row) {
    const ResData gems{UserData::Diamond, row.amount};
    UserData::Instance().AddRes(gems, {Protocol::ITEM_CHANGE_REASON_IAP});
    FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().GetCurrencyUseController(), gems,
                                             StoreModel::Instance().nowItemPos, payoutFlight);
}

void GrantAdRemoval(const TableShop&) {
    SavedHome().shopData->gotNoAds = true;
    CommonRewardManager::Instance().PopCommonReward({{UserData::NoAds, 1}}, Grant::AlreadyDone,
                                                    {Protocol::ITEM_CHANGE_REASON_IAP});
}

// ---- Bundles

bool HasBundle(const TableShop& row) {
    const auto* bundle = GlobalConfigManager::GetTableBundleByShopID(row.id);
    return bundle && AreContents(bundle->bundleItemList, bundle->bundleItemCountList);
}

void GrantBundle(const TableShop& row) {
    ResList rewards;
    StoreContents::InitBundles(row.id, rewards);
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Bought, {Protocol::ITEM_CHANGE_REASON_IAP});
}

ResList BundleGoods(const TableShop& row) {
    if (!HasBundle(row)) return {};
    const auto* bundle = GlobalConfigManager::GetTableBundleByShopID(row.id);
    return ResData::FromLists(bundle->bundleItemList, bundle->bundleItemCountList);
}

// ---- For the purchase test

void AddStoreTrials(Feature& feature) {
    using Goods = ResList (*)(const TableShop&);
    auto add = [&](eProductType type, Goods goods, ContentColumns columns = {}, Query<int> extras = {}) {
        auto offer = [firstRow = FirstRowOf(type, goods), removesAds = bool(extras)] {
            if (removesAds) SavedHome().shopData->gotNoAds = false;
            return firstRow();
        };
        feature.Add(PurchaseTrial{type, Unowned(offer), columns, std::move(extras)});
    };
    Goods diamonds = [](const TableShop& row) { return ResList{{UserData::Diamond, row.amount}}; };
    Goods nothing = [](const TableShop&) { return ResList(); };
    auto hasNoAds = [] { return int(SavedHome().shopData->gotNoAds.Get()); };
    const ContentColumns ofBundles{"configs/global/bundle", "bundleItemList", "bundleItemCountList"};

    add(eProductType::Diamond, diamonds);
    add(eProductType::RemoveAds, nothing, {}, hasNoAds);
    add(eProductType::Bundle, BundleGoods, ofBundles);
    add(eProductType::FishPondCleanBundle, BundleGoods, ofBundles);
}

}

void StoreContents::AddKinds(Feature& feature) {
    AddStoreTrials(feature);
    feature.Add(ProductKind{eProductType::Diamond, GrantDiamonds, HasDiamonds});
    feature.Add(ProductKind{eProductType::RemoveAds, GrantAdRemoval});
    feature.Add(ProductKind{eProductType::Bundle, GrantBundle, HasBundle, {}, BundleGoods});
    feature.Add(ProductKind{eProductType::FishPondCleanBundle, GrantBundle, HasBundle, {}, BundleGoods});
}

bool StoreContents::RemovesAds(const TableShop& row) {
    if (row.id == RemoveAdShopId) return true;
    if (row.productType != int(eProductType::IceBreakPackRemoveAds)) return false;
    const Ad::IceBreakPack* pack = AdConfigHandle::Instance().GetIceBreakPackRemoveAdsByShopID(row.id);
    return pack && pack->RemoveAds == 1;
}

void StoreContents::InitBundles(int shopId, ResList& rewards) {
    const auto* bundle = GlobalConfigManager::GetTableBundleByShopID(shopId);
    if (!bundle || !AreContents(bundle->bundleItemList, bundle->bundleItemCountList)) return;
    for (size_t i = 0; i < bundle->bundleItemList.size(); ++i) {
        int id = bundle->bundleItemList[i];
        rewards.push_back({id, bundle->bundleItemCountList[i]});
        if (Shop::At(bundle->bundleItemType, i) != mergeItemInBundle) continue;
        if (const auto* item = Config::GameConfigManager::GetItemConfig(id))
            GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_IAP_BUNDLE,
                                                      .itemAId = id,
                                                      .ItemALevel = item->level,
                                                      .isChange = true});
        else
            Log::Error("----------商店表配置错误------------------ID->{0}", id);
    }
}

}
