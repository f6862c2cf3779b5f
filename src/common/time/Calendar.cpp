/*
 * Counts days by dividing time stamps, so its days begin at midnight UTC; only IsSameDayWithToday
 * goes by the local calendar.
 */
#include "common/time/Calendar.h"

#include <cstdlib>

namespace Game {

namespace {

constexpr int64_t secondsOfDay = 86400;

}

bool CommonUtils::IsSameDayWithToday(int64_t milliseconds) {
    return Clock::ToLocal(milliseconds).SameDay(Clock::ToLocal(GetTimeStamp()));
}

bool CommonUtils::IsSameDay(int64_t milliseconds1, int64_t milliseconds2) {
    return GetDayInterval(milliseconds1 / 1000, milliseconds2 / 1000) == 0;
}

int CommonUtils::GetDayInterval(int64_t seconds1, int64_t seconds2) {
    return std::abs(GetDayBySeconds(seconds1) - GetDayBySeconds(seconds2));
}

// The division rounds towards zero, so the count fits times from 1970 on.
int CommonUtils::GetDayBySeconds(int64_t seconds) {
    return static_cast<int>(seconds / secondsOfDay);
}

int64_t CommonUtils::GetNextUTCMidnight(int64_t milliseconds) {
    return GetTomorrowTimestamp(milliseconds) * 1000;
}

// An exact midnight gives the following one: 86400000 is day 1, and the result is 172800.
int64_t CommonUtils::GetTomorrowTimestamp(int64_t milliseconds) {
    return (milliseconds / 1000 / secondsOfDay + 1) * secondsOfDay;
}

}
