#include "store/model/StoreContents.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "framework/Feature.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "protocol/EventNames.h"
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
    UserData::Instance().AddRes(gems, {Protocol::ITEM_CHANGE_REASON_IAP}, {.isEvent = false});
    FlyObjectManager::Instance().FlyCurrency(CurrencyGroupManager::Instance().GetCurrencyUseController(), gems,
                                             StoreModel::Instance().nowItemPos, payoutFlight);
    ShopAdHooks::Get().OnShopOperation();
}

void GrantAdRemoval(const TableShop&) {
    Shop::Home().shopData->gotNoAds = true;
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

// ---- The ice-break packs

// The player's segment may have changed since they paid, so the pack of any segment will do.
const Ad::IceBreakPack* IceBreakPackOf(const TableShop& row) {
    auto& ads = AdConfigHandle::Instance();
    const Ad::IceBreakPack* pack = nullptr;
    if (row.productType == int(eProductType::IceBreakPack)) pack = ads.GetIceBreakPackByShopID(row.id);
    if (!pack) pack = ads.GetIceBreakPackRemoveAdsByShopID(row.id);
    return pack && AreContents(pack->Content, pack->Count) ? pack : nullptr;
}

bool HasIceBreakPack(const TableShop& row) {
    return IceBreakPackOf(row) != nullptr;
}

void GrantIceBreakPack(const TableShop& row) {
    const Ad::IceBreakPack& pack = *IceBreakPackOf(row);
    const ResList rewards = ResData::FromLists(pack.Content, pack.Count);
    if (StoreContents::RemovesAds(row)) Shop::Home().shopData->gotNoAds = true;
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Bought, {Protocol::ITEM_CHANGE_REASON_IAP});
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_ICE_BREAKER_BUY);
}

// ---- The newbie gift

const Config::TableNewbieGift* NewbieGiftOf(const TableShop& row) {
    for (const auto& gift : GlobalConfigManager::NewbieGifts())
        if (gift.shopItem == row.id) return AreContents(gift.content, gift.count) ? &gift : nullptr;
    return nullptr;
}

bool HasNewbieGift(const TableShop& row) {
    return NewbieGiftOf(row) != nullptr;
}

void GrantNewbieGift(const TableShop& row) {
    const Config::TableNewbieGift& gift = *NewbieGiftOf(row);
    const ResList rewards = ResData::FromLists(gift.content, gift.count);
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Bought,
                                                    {Protocol::ITEM_CHANGE_REASON_NEWBIEBENEFITS_GET});
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_NEWBIEBENEFITS);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEWBIEBENEFITS_SUCCESS, std::to_string(gift.id));
}

// ---- For the purchase test

// ---- What the rows hold, if the sheets list it

ResList BundleGoods(const TableShop& row) {
    if (!HasBundle(row)) return {};
    const auto* bundle = GlobalConfigManager::GetTableBundleByShopID(row.id);
    return ResData::FromLists(bundle->bundleItemList, bundle->bundleItemCountList);
}

ResList IceBreakPackGoods(const TableShop& row) {
    const Ad::IceBreakPack* pack = IceBreakPackOf(row);
    return pack ? ResData::FromLists(pack->Content, pack->Count) : ResList();
}

ResList NewbieGiftGoods(const TableShop& row) {
    return HasNewbieGift(row) ? ResData::FromLists(NewbieGiftOf(row)->content, NewbieGiftOf(row)->count) : ResList();
}

void AddStoreTrials(Feature& feature) {
    using Goods = ResList (*)(const TableShop&);
    auto add = [&](eProductType type, Goods goods, ContentColumns columns = {}, Query<int> extras = {}) {
        auto offer = [firstRow = FirstRowOf(type, goods), removesAds = bool(extras)] {
            if (removesAds) Shop::Home().shopData->gotNoAds = false;
            return firstRow();
        };
        feature.Add(PurchaseTrial{type, Unowned(offer), columns, std::move(extras)});
    };
    Goods diamonds = [](const TableShop& row) { return ResList{{UserData::Diamond, row.amount}}; };
    Goods nothing = [](const TableShop&) { return ResList(); };
    auto hasNoAds = [] { return int(Shop::Home().shopData->gotNoAds.Get()); };
    const ContentColumns ofBundles{"configs/global/bundle", "bundleItemList", "bundleItemCountList"};
    const ContentColumns ofIceBreakPacks{AdConfigExtendConfigManager::path, "Content", "Count"};

    add(eProductType::Diamond, diamonds);
    add(eProductType::RemoveAds, nothing, {}, hasNoAds);
    add(eProductType::Bundle, BundleGoods, ofBundles);
    add(eProductType::FishPondCleanBundle, BundleGoods, ofBundles);
    add(eProductType::IceBreakPack, IceBreakPackGoods, ofIceBreakPacks);
    add(eProductType::IceBreakPackRemoveAds, IceBreakPackGoods, ofIceBreakPacks, hasNoAds);
    add(eProductType::NewbieGift, NewbieGiftGoods, {"configs/global/newbiegift", "content", "count"});
}

}

void StoreContents::AddKinds(Feature& feature) {
    AddStoreTrials(feature);
    feature.Add(ProductKind{eProductType::Diamond, GrantDiamonds, HasDiamonds});
    feature.Add(ProductKind{eProductType::RemoveAds, GrantAdRemoval});
    feature.Add(ProductKind{eProductType::Bundle, GrantBundle, HasBundle, {}, BundleGoods});
    feature.Add(ProductKind{eProductType::FishPondCleanBundle, GrantBundle, HasBundle, {}, BundleGoods});
    feature.Add(ProductKind{eProductType::IceBreakPack, GrantIceBreakPack, HasIceBreakPack, {}, IceBreakPackGoods});
    feature.Add(
        ProductKind{eProductType::IceBreakPackRemoveAds, GrantIceBreakPack, HasIceBreakPack, {}, IceBreakPackGoods});
    feature.Add(ProductKind{eProductType::NewbieGift, GrantNewbieGift, HasNewbieGift, {}, NewbieGiftGoods});
}

bool StoreContents::RemovesAds(const TableShop& row) {
    if (row.id == RemoveAdShopId) return true;
    if (row.productType != int(eProductType::IceBreakPackRemoveAds)) return false;
    const Ad::IceBreakPack* pack = IceBreakPackOf(row);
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
