#include "events/offers/first/OneTimePack.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/GiftPacks.h"
#include "services/analytics/GameBIManager.h"
#include "services/player/CoolingTimeManager.h"

namespace Game {

namespace {

int64_t DeviceSeconds() {
    return Clock::DeviceMs() / 1000;
}

bool IsServerTimeKnown() {
    return APIManager::Instance().IsTimeCertain();
}

// A pack that started by a device clock that is behind would be over when the player puts the clock right.
int64_t Seconds() {
    const int64_t server = IsServerTimeKnown() ? APIManager::Now() / 1000 : 0;
    return std::max(DeviceSeconds(), server);
}

}

bool OneTimePack::IsOpen() const {
    return !packData().isFinish && packData().startTime > 0;
}

// A device clock that runs ahead for a while hides the pack, but does not use it up.
int64_t OneTimePack::GetPackCoolTime() {
    const std::optional<PackTerms> terms = IsOpen() ? Terms() : std::nullopt;
    if (!terms) return 0;
    auto& start = packData().startTime;
    if (IsServerTimeKnown() && start > Seconds()) start = Seconds();  // the clock ran ahead when the pack started
    const int64_t end = start + terms->duration, left = end - Seconds();
    if (left < 1 && IsServerTimeKnown() && APIManager::Now() / 1000 >= end) Finish();
    return std::clamp<int64_t>(left, 0, std::max(terms->duration, 0));
}

bool OneTimePack::IsOver() {
    return packData().isFinish || (IsOpen() && GetPackCoolTime() == 0);
}

bool OneTimePack::IsCanBuyItem(int shopID) const {
    return !packData().gotShopItem.Contains(shopID);
}

void OneTimePack::RecordOpenState() {
    StorageIceBreakPack& record = packData();
    if (record.lastPopUpTime < 1) {
        record.startTime = Seconds();
        names.begin.Post();
    }
    record.lastPopUpTime = Clock::DeviceMs();
    ++record.popTimes;
}

void OneTimePack::RecordBuyItem(int shopID) {
    if (IsCanBuyItem(shopID)) {
        packData().gotShopItem.Add(shopID);
        names.refresh.Post(shopID);
    }
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ICEBREAK_SUCCESS);
    Finish();
}

bool OneTimePack::PurchaseSuccess(const Deal& deal) {
    RecordBuyItem(deal.shopId);
    GrantPack(deal);
    return true;
}

bool OneTimePack::HasPoppedUpToday() const {
    return CoolingTimeManager::IsCooling(CoolingTimeManager::CDType::OtherDay, names.coolTimeKey);
}

void OneTimePack::RecordDailyPopUp() {
    RecordOpenState();
    NoteSeenToday();
}

void OneTimePack::NoteSeenToday() {
    CoolingTimeManager::UpdateCoolTime(CoolingTimeManager::CDType::OtherDay, names.coolTimeKey);
}

void OneTimePack::ClearPack() {
    StorageBase::Clear(packData());
    CoolingTimeManager::RemoveCooling(CoolingTimeManager::CDType::LossTime, names.coolTimeKey);
}

void OneTimePack::Finish() {
    packData().finishTime = DeviceSeconds();
    packData().isFinish = true;
    names.finish.Post();
}

}
