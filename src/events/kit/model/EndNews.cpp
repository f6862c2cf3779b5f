#include "events/kit/model/EndNews.h"

#include <algorithm>
#include <memory>
#include <set>
#include <string>

#include "game/economy/RewardExchange.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

auto& UntoldPrizes() {
    return SavedHome().untoldPrizes;
}

template <class Test>
ResList TakeWhere(Test isWanted) {
    ResList prizes;
    for (const auto& prize : UntoldPrizes().Copy()) {
        if (!isWanted(*prize)) continue;
        prizes.push_back({prize->id, prize->count});
        UntoldPrizes().Remove(prize);
    }
    return AddUp(prizes);
}

}

bool EndNews::IsOld(int64_t endTime) {
    return APIManager::Now() >= endTime + 3 * DayMs;
}

void EndNews::AddPrizes(std::string_view event, const ResList& arrived, int64_t endTime) {
    for (const ResData& reward : arrived) {
        auto prize = std::make_shared<StorageUntoldPrize>();
        prize->event = std::string(event);
        prize->endTime = endTime;
        prize->id = reward.id;
        prize->count = reward.count;
        UntoldPrizes().Add(prize);
    }
}

bool EndNews::HasPrizes(std::string_view event) {
    return std::ranges::any_of(UntoldPrizes(), [event](const auto& prize) { return prize->event.Get() == event; });
}

ResList EndNews::TakePrizes(std::string_view event) {
    return TakeWhere([event](const StorageUntoldPrize& prize) { return prize.event.Get() == event; });
}

void EndNews::ShowPrizes(std::string_view event, const ResList& taken, bool isOfLastTime) {
    UncollectedRewards list{.rewards = taken, .grant = Grant::Arrived, .isOfLastTime = isOfLastTime};
    if (!event.empty())
        LocalizationManager::Instance().TryGetLocalizedString(std::string(event) + "_title", list.event);
    UIManager::Open<UIPopupActivityUnCollectRewardController>(list);
}

bool EndNews::ShowOldPrizes() {
    std::set<std::string> events;
    const ResList prizes = TakeWhere([&events](const StorageUntoldPrize& prize) {
        const bool isOld = IsOld(prize.endTime);
        if (isOld) events.insert(prize.event);
        return isOld;
    });
    if (prizes.empty()) return false;
    ShowPrizes(events.size() == 1 ? *events.begin() : "", prizes, /*isOfLastTime=*/true);
    return true;
}

}
