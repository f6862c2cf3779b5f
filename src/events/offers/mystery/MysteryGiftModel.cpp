#include "events/offers/mystery/MysteryGiftModel.h"

#include <algorithm>
#include <cstdint>

#include "common/time/Calendar.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "events/offers/mystery/MysteryGiftChoice.h"
#include "game/economy/FunctionUnlock.h"
#include "game/rewards/CommonRewardManager.h"
#include "liveops/groups/ADConstDefine.h"
#include "liveops/groups/AdConfigHandle.h"
#include "platform/core/Clock.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Game.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

int GiftSetting(const char* key) {
    return Config::GlobalConfigManager::GetNumValue(key);
}

int64_t ServerMilliseconds() {
    return APIManager::Now();
}

}

StorageMysteryGift& MysteryGiftModel::Storage() {
    return *SavedGame().mysteryGift;
}

void MysteryGiftModel::BeginWait() {
    MysteryGiftShowTime = static_cast<int>(Clock::RealTime());
    isShowReward = false;
}

int MysteryGiftModel::TakeDueGift() {
    if (!AdConfigHandle::Instance().IsAdGroup() || !FunctionUnlock::IsOpen(FuncUnlockType::MysteryGift)) return 0;
    StorageMysteryGift& saved = Storage();
    if (!CommonUtils::IsSameDayWithToday(saved.mySteryLastShowTime)) {
        saved.mysteryGiftGetCount = 0;
        saved.mysteryGiftShowCount = 0;
    }
    if (!IsDue()) return 0;

    // The wait begins anew even if a limit refuses the gift.
    saved.mysteryGiftCompTaskCount = 0;
    MysteryGiftShowTime = static_cast<int>(Clock::RealTime());
    if (saved.mysteryGiftGetCount >= GiftSetting("mystery_gift_get_limit")) return 0;
    if (saved.mysteryGiftShowCount >= GiftSetting("mystery_gift_show_limit")) return 0;
    int itemId = MysteryGiftChoice::Choose();
    if (!itemId) return 0;

    ++saved.mysteryGiftShowCount;
    saved.mySteryLastShowTime = ServerMilliseconds();
    isShowReward = true;
    return itemId;
}

bool MysteryGiftModel::IsDue() const {
    const int served = Storage().mysteryGiftCompTaskCount;
    if (served == 0) return false;  // somebody only comes home
    if (served >= GiftSetting("mystery_gift_need_task_num")) return true;
    int64_t pauseSeconds = GiftSetting("MysteryGiftDisplayTime");
    if (isShowReward) return ServerMilliseconds() - Storage().mySteryLastShowTime > pauseSeconds * 1000;
    return Clock::RealTime() - MysteryGiftShowTime > static_cast<double>(pauseSeconds);
}

// The gift costs what its bubble does. The smallest items never come in bubbles, so they cost their plain price.
int MysteryGiftModel::PriceOf(int itemId) {
    const auto* item = Config::GameConfigManager::GetItemConfig(itemId);
    if (!item) return 0;
    return item->unlcok_cost_bubble > 0 ? static_cast<int>(item->unlcok_cost_bubble) : std::max<int>(item->price, 1);
}

void MysteryGiftModel::GrantGift(int itemId, std::string_view title) {
    if (const auto* item = Config::GameConfigManager::GetItemConfig(itemId))
        GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_TASK_BONUS,
                                                  .itemAId = itemId,
                                                  .ItemALevel = item->level,
                                                  .isChange = true});
    ++Storage().mysteryGiftGetCount;
    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_ADV;
    reason.data2 = ADConstDefine::Rv_TASK_BONUS;
    CommonRewardManager::Instance().PopCommonReward({{itemId, 1}}, Grant::Now, reason, {}, {}, title);
}

}
