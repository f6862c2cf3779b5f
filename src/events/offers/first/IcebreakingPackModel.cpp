#include "events/offers/first/IcebreakingPackModel.h"

#include "common/events/EventEnum.h"
#include "events/offers/OfferEvents.h"
#include "game/economy/FunctionUnlock.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Home.h"

namespace Game {

IceBreakPackModel::IceBreakPackModel(std::string_view coolTimeKey)
    : OneTimePack({.begin = EventEnum::IceBreak_Pack_Begin,
                   .refresh = EventEnum::IceBreak_Pack_REFRESH,
                   .finish = EventEnum::IceBreak_Pack_Finish,
                   .coolTimeKey = coolTimeKey}) {}

std::optional<PackTerms> IceBreakPackModel::Terms() const {
    const auto rows = GetIceBreakingPacks();
    if (rows.empty()) return {};
    const Ad::IceBreakPack& row = *rows.front();
    return PackTerms{row.ShopItem, row.Duration, row.Description, ResData::FromLists(row.Content, row.Count)};
}

bool IceBreakPackModel::CanBeOffered() const {
    return FunctionUnlock::IsOpen(FunctionUnlock::FuncUnlockType::IceBreak) && !packData().isFinish &&
           !GetIceBreakingPacks().empty();
}

StorageIceBreakPack& IcebreakingPackModel::packData() const {
    return *StorageManager::GetStorage<StorageHome>().iceBreakPackData;
}

std::vector<const Ad::IceBreakPack*> IcebreakingPackModel::GetIceBreakingPacks() const {
    auto rows = AdConfigHandle::Instance().GetIceBreakPacks();
    std::erase_if(rows, [](const Ad::IceBreakPack* row) { return row->Type != packType; });
    return rows;
}

StorageIceBreakPack& IcebreakingPackRemoveAdsModel::packData() const {
    return *StorageManager::GetStorage<StorageHome>().iceBreakPackRemoveAdsData;
}

std::vector<const Ad::IceBreakPack*> IcebreakingPackRemoveAdsModel::GetIceBreakingPacks() const {
    std::vector<const Ad::IceBreakPack*> rows;
    for (const Ad::IceBreakPack& row : AdConfigHandle::Instance().GetIceBreakRemoveAdsPacks())
        if (row.Type == packType) rows.push_back(&row);
    return rows;
}

}
