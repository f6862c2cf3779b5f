#include "events/offers/daily/DailyGiftModel.h"

#include <algorithm>
#include <string>

#include "common/time/Calendar.h"
#include "config/global/ShopTables.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::DailyGiftConfigManager& DailyGiftSheets() {
    return Config::DailyGiftConfigManager::Instance();
}

const DailyGiftModel::Pack* PackAt(const Config::DailyGiftConfig& group, int place) {
    return DailyGiftSheets().DailyGiftRewardList.Find(group.RewardId[static_cast<size_t>(place)]);
}

}

DailyGiftModel::DailyGiftModel()
    : OfferModel({.key = "elevenses",
                  .type = "OPS_EVENT_TYPE_DAILY_GIFT",
                  .unlock = FuncUnlockType::DailyGift,
                  .loadSheets = LoadSheets<Config::DailyGiftConfigManager>},
                 {.product = eProductType::DailyGift,
                  .reason = Protocol::ITEM_CHANGE_REASON_DAILY_GIFT_PACK_GET,
                  .mergeEvent = Protocol::MERGE_CHANGE_REASON_DAILY_GIFT_PACK_GET},
                 &StorageHome::dailyGift) {}

void DailyGiftModel::OnRunBegins(StorageDailyGift& record) {
    record.groupId = PackRows::PayLevel().DailyGiftPackId;
}

// --- The pack on offer

void DailyGiftModel::RollOverDay() const {
    StorageDailyGift& record = Storage();
    if (record.buyTime <= 0 || CommonUtils::IsSameDayWithToday(record.buyTime)) return;
    record.buyNum = 0;
    record.buyTime = 0;
    record.groupId = PackRows::PayLevel().DailyGiftPackId;
}

const Config::DailyGiftConfig* DailyGiftModel::GetCurrentConfig() const {
    for (const Config::DailyGiftConfig& group : DailyGiftSheets().DailyGiftConfigList)
        if (group.UserGroup == GetGroupId()) return &group;
    return nullptr;
}

int DailyGiftModel::FindPlaceOnOffer() const {
    RollOverDay();
    const Config::DailyGiftConfig* group = GetCurrentConfig();
    const int place = std::max(GetCurIndex(), 0);
    return group && place < std::ssize(group->RewardId) ? place : -1;
}

const DailyGiftModel::Pack* DailyGiftModel::GetCurrentRewards() const {
    const int place = FindPlaceOnOffer();
    return place < 0 ? nullptr : PackAt(*GetCurrentConfig(), place);
}

DailyGiftModel::BuyProgress DailyGiftModel::GetBuyProgress() const {
    const Config::DailyGiftConfig* group = GetCurrentConfig();
    const int packs = group ? static_cast<int>(group->RewardId.size()) : 0;
    return {.bought = std::clamp(GetCurIndex(), 0, packs), .perDay = packs};
}

// --- Payments

// Midnight may have passed since the player went to pay, so it need not be the pack on offer.
std::optional<Deal> DailyGiftModel::FindDeal(int shopId) const {
    if (const Pack* pack = GetCurrentRewards(); pack && pack->ShopId == shopId) return pack->AsDeal();
    for (const Pack& pack : DailyGiftSheets().DailyGiftRewardList)
        if (pack.ShopId == shopId) return pack.AsDeal();
    return {};
}

std::string DailyGiftModel::CurrentRound() const {
    const LocalDate today = Clock::ToLocal(CommonUtils::GetTimeStamp());
    return Format("{0} {1}-{2}-{3}", RunOfRecord(), today.year, today.month, today.day);
}

bool DailyGiftModel::PurchaseSuccess(const Deal& deal) {
    const int place = FindPlaceOnOffer();
    if (place < 0) return false;
    StorageDailyGift& record = Storage();
    record.buyNum = place + 1;
    if (record.buyTime <= 0) record.buyTime = APIManager::Now();
    std::string packId = std::to_string(deal.pack);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BUY_DAILY_GIFT_PACK, packId,
                                            std::to_string(GetGroupId()));
    Give(deal.goods, {.data1 = packId, .landed = {this, [] { EventEnum::DAILY_GIFT_BUY_COMPLETED.Post(); }}});
    return true;
}

// --- The window

void DailyGiftModel::OpenDailyGiftUI() const {
    if (IsOnOffer()) UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupDailyGiftPack);
}

bool DailyGiftModel::CanShowUI() const {
    return IsOnOffer() && PopUpDaily(coolTimeKey, UINameConst::UIPopupDailyGiftPack);
}

}
