#include "events/offers/seasonal/ChristmasGiftModel.h"

#include <algorithm>
#include <string_view>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "platform/core/Log.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

constexpr std::string_view HamperCoolTimeKey = "ChristmasGift";

const Config::Table<ChristmasGiftModel::Pack>& Hampers() {
    return Config::ChristmasGiftConfigManager::Instance().ChristmasGiftActivityConfigList;
}

}

ChristmasGiftModel::ChristmasGiftModel()
    : OfferModel({.key = "winter_hamper",
                  .type = "OPS_EVENT_TYPE_CHRISTMAS_GIFT",
                  .unlock = FuncUnlockType::ChrismasGift,
                  .loadSheets = LoadSheets<Config::ChristmasGiftConfigManager>},
                 {.product = eProductType::ChrismasGift, .mergeEvent = Protocol::MERGE_ITEM_CHANGE_IAP_BUNDLE},
                 &StorageHome::christmasGift) {}

bool ChristmasGiftModel::CanShowUI() const {
    return IsOnOffer() && PopUpDaily(HamperCoolTimeKey, UINameConst::UIPopupChristmasGiftPack);
}

void ChristmasGiftModel::ClearStorage() {
    StorageBase::Clear(Storage());
    ForgetDailyPopUp(HamperCoolTimeKey);
    InitServerDataFinish();
}

// --- The tier

int ChristmasGiftModel::GetLevel() {
    return std::max<int>(PackRows::PayLevel().ChrismasGiftPrice, 0);
}

const ChristmasGiftModel::Pack* ChristmasGiftModel::GetRewardConfig() const {
    if (Hampers().IsEmpty()) return nullptr;
    if (Storage().groupId == 0) {
        int level = GetLevel();
        Storage().groupId = level != 0 ? level : int{Hampers().First()->Id};
        Log::Info("圣诞活动当前档位 = {0}", level);
    }
    return Hampers().Find(Storage().groupId);
}

// --- The purchase

// Tiers may share a shop row. The player's own comes first.
std::optional<Deal> ChristmasGiftModel::FindDeal(int shopId) const {
    if (const Pack* own = Hampers().Find(Storage().groupId); own && own->ShopId == shopId) return own->AsDeal();
    for (const Pack& pack : Hampers())
        if (pack.ShopId == shopId) return pack.AsDeal();
    return {};
}

bool ChristmasGiftModel::PurchaseSuccess(const Deal& deal) {
    Storage().isPurchase = true;
    GrantPack(deal);
    CHRISTMAS_GIFT_PURCHASE_SUCCESS.Raise();
    return true;
}

}
