#pragma once
// Short names for the sources of the ad rules and offers. No header includes this file.
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <string_view>

#include "common/time/SavedTimes.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/UserGroupManager.h"
#include "platform/core/Clock.h"
#include "sdk/storage/Saved.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Home.h"

namespace Game::Ad {

inline StorageAdData& Counters() {
    return *SavedHome().adData;
}

// The player's rows. Each may be null.
inline const Common* Segment() {
    return AdConfigHandle::Instance().GetCommon();
}

inline const RVAd* VideoRow(std::string_view placement) {
    return AdConfigHandle::Instance().GetRvAd(UserGroupManager::Instance().SubUserGroup(), placement);
}

inline const InterstitialAd* InterstitialRow(std::string_view placement) {
    return AdConfigHandle::Instance().GetInterstitialAd(UserGroupManager::Instance().SubUserGroup(), placement);
}

// Returns true if the device's clock is less than `seconds` away from that time, in either direction.
inline bool IsWithin(int seconds, int64_t timeMs) {
    return std::abs(Clock::DeviceMs() - timeMs) < seconds * int64_t{1000};
}

inline std::chrono::sys_days DayOf(const LocalDate& date) {
    return std::chrono::year(date.year) / date.month / date.day;
}

// Returns true if the time lies in an earlier local year, or on an earlier day of its year than today does.
inline bool IsEarlierDay(int64_t timeMs) {
    const LocalDate then = Clock::ToLocal(timeMs), today = Clock::ToLocal(Clock::DeviceMs());
    auto dayOfYear = [](const LocalDate& date) { return DayOf(date) - DayOf({date.year, 1, 1}); };
    return then.year < today.year || dayOfYear(then) < dayOfYear(today);
}

// The same for the saved time of a day's counts, which a clock that ran ahead must not keep.
inline bool IsDayOver(Saved<int64_t>& savedMs) {
    CommonUtils::CapAtToday(savedMs);
    return IsEarlierDay(savedMs);
}

}
