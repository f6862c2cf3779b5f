#include "events/offers/first/NewbieGiftkModel.h"

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "events/offers/OfferEvents.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Home.h"

namespace Game {

NewbieGiftkModel::NewbieGiftkModel()
    : OneTimePack({.begin = EventEnum::Newbie_Pack_Begin,
                   .refresh = EventEnum::Newbie_Pack_REFRESH,
                   .finish = EventEnum::Newbie_Pack_Finish,
                   .coolTimeKey = "NewbiePack"}) {}

StorageIceBreakPack& NewbieGiftkModel::packData() const {
    return *StorageManager::GetStorage<StorageHome>().newbieGift;
}

std::optional<PackTerms> NewbieGiftkModel::Terms() const {
    const Config::TableNewbieGift* row = GetNewbieGift();
    if (!row) return {};
    return PackTerms{row->shopItem, row->duration, row->description, ResData::FromLists(row->content, row->count)};
}

const Config::TableNewbieGift* NewbieGiftkModel::GetNewbieGift() {
    return Config::GlobalConfigManager::NewbieGifts().First();
}

}
