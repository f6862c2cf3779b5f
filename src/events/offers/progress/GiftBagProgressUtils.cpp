#include "events/offers/progress/GiftBagProgressUtils.h"

#include <algorithm>

#include "common/time/TimeTexts.h"
#include "events/offers/progress/GiftBagProgressEntries.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "sdk/api/APIManager.h"

namespace Game::GiftBagProgressUtils {

namespace {

int64_t TimeUntil(int64_t serverTime) {
    return std::max<int64_t>(serverTime - APIManager::Now(), 0);
}

template <class Behaviour>
Behaviour* FindEntry(std::string_view key) {
    return ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<Behaviour>(key);
}

}

int64_t GetStartTime(const StorageGiftBagProgress& storage) {
    return TimeUntil(storage.startTime);
}

int64_t GetLeftTime(const StorageGiftBagProgress& storage) {
    return TimeUntil(storage.endTime);
}

std::string GetLeftTimeText(const StorageGiftBagProgress& storage) {
    return CommonUtils::FormatLongToTimeStr(GetLeftTime(storage));
}

bool IsTimeOut(const StorageGiftBagProgress& storage) {
    return GetLeftTime(storage) == 0;
}

bool IsActive(const StorageGiftBagProgress& storage) {
    return GetStartTime(storage) == 0 && !IsTimeOut(storage);
}

EventIcon* GetAuxItem() {
    return FindEntry<EventIcon>("Dc_HomeGiftBagProgress");
}

Game_GiftBagProgress* GetTaskEntrance() {
    return FindEntry<Game_GiftBagProgress>("Dc_GameGiftBagProgress");
}

Game_GiftBagProgressAnim* GetMergeBubble() {
    return FindEntry<Game_GiftBagProgressAnim>("Dc_GameGiftBagProgressAnim");
}

}
