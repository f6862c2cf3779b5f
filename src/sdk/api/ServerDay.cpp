#include "sdk/api/ServerDay.h"

#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"

namespace Sdk {

using Platform::DayMs;

// A clock that falls back over midnight brings no second one: what began tomorrow goes on. What began even later did so
// by a wrong clock, and is over. But as long as the time is not certain, the wrong clock may be the one of now.
bool ServerDay::IsToday(int64_t since) {
    const int64_t daysAhead = since / DayMs - APIManager::Now() / DayMs;
    return daysAhead >= 0 && (daysAhead <= 1 || !APIManager::Instance().IsTimeCertain());
}

int64_t ServerDay::TimeLeft() {
    return DayMs - APIManager::Now() % DayMs;
}

}
