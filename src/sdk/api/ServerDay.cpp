#include "sdk/api/ServerDay.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"

namespace Sdk {

using Platform::DayMs, Platform::MinuteMs, Platform::SecondMs;

// What lies ahead was noted by a clock that has been put right since. Tomorrow goes on, so that midnight does not bring
// everything twice; a later day is over. But as long as the time is not certain, the wrong clock may be the present
// one: then a day ends only when the server's clock and the device's agree on that, and nothing that lies ahead is
// over.
bool ServerDay::IsToday(int64_t since) {
    const APIManager& server = APIManager::Instance();
    int64_t now = APIManager::Now();
    if (server.IsClockInDoubt()) now = std::min(now, Platform::Clock::DeviceMs());
    const int64_t daysAhead = since / DayMs - now / DayMs;
    return daysAhead >= 0 && (daysAhead <= 1 || !server.IsTimeCertain());
}

int64_t ServerDay::TimeOfToday(int64_t since) {
    constexpr int64_t drift = 10 * MinuteMs;  // between clocks that are right, so that they have one midnight
    const int64_t now = APIManager::Now();
    if (since > now + drift && APIManager::Instance().IsTimeCertain()) return now;
    return IsToday(since) ? since : 0;
}

int64_t ServerDay::TimeLeft() {
    return DayMs - APIManager::Now() / SecondMs * SecondMs % DayMs;
}

}
