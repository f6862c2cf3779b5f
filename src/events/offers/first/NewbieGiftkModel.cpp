#include "events/offers/first/NewbieGiftkModel.h"

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

Deal DealOf(const Config::TableNewbieGift& row) {
    return {.shopId = row.shopItem, .pack = row.id, .goods = ResData::FromLists(row.content, row.count)};
}

}

NewbieGiftkModel::NewbieGiftkModel()
    : OneTimePack({.begin = EventEnum::Newbie_Pack_Begin,
                   .refresh = EventEnum::Newbie_Pack_REFRESH,
                   .finish = EventEnum::Newbie_Pack_Finish,
                   .coolTimeKey = "NewbiePack"},
                  {.product = eProductType::NewbieGift,
                   .reason = Protocol::ITEM_CHANGE_REASON_NEWBIEBENEFITS_GET,
                   .mergeEvent = Protocol::MERGE_CHANGE_REASON_NEWBIEBENEFITS}) {}

StorageIceBreakPack& NewbieGiftkModel::packData() const {
    return *SavedHome().newbieGift;
}

std::optional<PackTerms> NewbieGiftkModel::Terms() const {
    const Config::TableNewbieGift* row = GetNewbieGift();
    if (!row) return {};
    return PackTerms{DealOf(*row), row->duration, row->description};
}

std::optional<Deal> NewbieGiftkModel::FindDeal(int shopId) const {
    for (const Config::TableNewbieGift& row : Config::GlobalConfigManager::NewbieGifts())
        if (row.shopItem == shopId && PackRows::AreContents(row.content, row.count)) return DealOf(row);
    return {};
}

void NewbieGiftkModel::GrantPack(const Deal& deal) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEWBIEBENEFITS_SUCCESS, std::to_string(deal.pack));
    OneTimePack::GrantPack(deal);
}

const Config::TableNewbieGift* NewbieGiftkModel::GetNewbieGift() {
    return Config::GlobalConfigManager::NewbieGifts().First();
}

}
