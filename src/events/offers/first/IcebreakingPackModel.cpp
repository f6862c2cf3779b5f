#include "events/offers/first/IcebreakingPackModel.h"

#include "common/events/EventEnum.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "game/economy/FunctionUnlock.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"

namespace Game {

namespace {

Deal DealOf(const Ad::IceBreakPack& row) {
    return {.shopId = row.ShopItem, .pack = row.Id, .goods = ResData::FromLists(row.Content, row.Count)};
}

}

IceBreakPackModel::IceBreakPackModel(std::string_view coolTimeKey, eProductType product)
    : OneTimePack({.begin = EventEnum::IceBreak_Pack_Begin,
                   .refresh = EventEnum::IceBreak_Pack_REFRESH,
                   .finish = EventEnum::IceBreak_Pack_Finish,
                   .coolTimeKey = coolTimeKey},
                  {.product = product, .mergeEvent = Protocol::MERGE_CHANGE_REASON_ICE_BREAKER_BUY}) {}

std::optional<PackTerms> IceBreakPackModel::Terms() const {
    const auto rows = GetIceBreakingPacks();
    if (rows.empty()) return {};
    const Ad::IceBreakPack& row = *rows.front();
    return PackTerms{DealOf(row), row.Duration, row.Description};
}

// The player's segment may have changed since they paid, so the pack of any segment will do.
std::optional<Deal> IceBreakPackModel::FindDeal(int shopId) const {
    auto& ads = AdConfigHandle::Instance();
    const Ad::IceBreakPack* row =
        Product() == eProductType::IceBreakPack ? ads.GetIceBreakPackByShopID(shopId) : nullptr;
    if (!row) row = ads.GetIceBreakPackRemoveAdsByShopID(shopId);
    return row && PackRows::AreContents(row->Content, row->Count) ? std::optional(DealOf(*row)) : std::nullopt;
}

bool IceBreakPackModel::CanBeOffered() {
    return FunctionUnlock::IsOpen(FunctionUnlock::FuncUnlockType::IceBreak) && !GetIceBreakingPacks().empty() &&
           !IsOver();
}

StorageIceBreakPack& IcebreakingPackModel::packData() const {
    return *SavedHome().iceBreakPackData;
}

std::vector<const Ad::IceBreakPack*> IcebreakingPackModel::GetIceBreakingPacks() const {
    auto rows = AdConfigHandle::Instance().GetIceBreakPacks();
    std::erase_if(rows, [](const Ad::IceBreakPack* row) { return row->Type != packType; });
    return rows;
}

StorageIceBreakPack& IcebreakingPackRemoveAdsModel::packData() const {
    return *SavedHome().iceBreakPackRemoveAdsData;
}

// The ads may have gone by another purchase, or by a restored one. Nobody pays for their end twice.
std::vector<const Ad::IceBreakPack*> IcebreakingPackRemoveAdsModel::GetIceBreakingPacks() const {
    const bool hasNoAds = SavedHome().shopData->gotNoAds;
    std::vector<const Ad::IceBreakPack*> rows;
    for (const Ad::IceBreakPack& row : AdConfigHandle::Instance().GetIceBreakRemoveAdsPacks())
        if (row.Type == packType && !(hasNoAds && row.RemoveAds == 1)) rows.push_back(&row);
    return rows;
}

void IcebreakingPackRemoveAdsModel::GrantPack(const Deal& deal) {
    const Ad::IceBreakPack* row = AdConfigHandle::Instance().GetIceBreakRemoveAdsPacks().Find(deal.pack);
    if (!row || row->RemoveAds == 1) SavedHome().shopData->gotNoAds = true;
    IceBreakPackModel::GrantPack(deal);
}

}
