#pragma once
// Date helpers on the device's clock, in UTC unless marked "local". Mind the units: some use milliseconds, some
// seconds.
#include <cstdint>

#include "framework/Game.h"
#include "platform/core/Clock.h"

namespace Game::CommonUtils {

inline int64_t GetTimeStamp() {
    return Clock::DeviceMs();
}

bool IsSameDayWithToday(int64_t milliseconds);  // the local day
bool IsSameDay(int64_t milliseconds1, int64_t milliseconds2);
int GetDayInterval(int64_t seconds1, int64_t seconds2);
int GetDayBySeconds(int64_t seconds);  // days since 1970

int64_t GetNextUTCMidnight(int64_t milliseconds);    // in milliseconds
int64_t GetTomorrowTimestamp(int64_t milliseconds);  // the same in seconds

}
