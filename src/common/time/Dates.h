#pragma once
// Turns time stamps into dates and date texts. Calendar.h compares days. Mind the units, and which dates are local.
#include <cstdint>
#include <string>

#include "common/time/Calendar.h"

namespace Game {

namespace TimeUtils {
inline int64_t GetTimeStampMilliseconds() {
    return Clock::DeviceMs();
}
inline int64_t GetTimeStamp() {  // in seconds, unlike the one of CommonUtils
    return Clock::DeviceMs() / 1000;
}
LocalDate GetDateTime(int64_t milliseconds);           // in UTC
int64_t GetTimeStamp(const LocalDate& utc);            // the way back, in milliseconds
std::string GetDateTimeString(const LocalDate& utc);   // in local time: "2026-01-31  18:05:00"
std::string GetDateByTimeStamp(int64_t milliseconds);  // the same
}

namespace CommonUtils {
inline int64_t GetCurTime() {
    return GetTimeStamp();
}
int64_t GetUTCTime();                                        // the UTC reading of the clock, taken for a local date
int64_t ConvertDateTimeToTimeStamp(const LocalDate& local);  // in milliseconds
inline LocalDate ConvertFromUnixTimestamp(int64_t milliseconds) {
    return Clock::ToLocal(milliseconds);
}
inline LocalDate ConvertFromTimestampWithZone(int64_t milliseconds) {
    return Clock::ToLocal(milliseconds);
}

// These three return seconds.
inline int64_t GetTomorrow(int64_t fromSeconds) {
    return GetTomorrowTimestamp(fromSeconds * 1000);
}
inline int64_t GetTomorrowTimestamp2(int64_t milliseconds) {
    return GetTomorrowTimestamp(milliseconds);
}
// Adds a duration to an instant; it does not go back to midnight first.
inline int64_t GetTodayTimestamp(int64_t milliseconds, int hour, int minute, int second) {
    return milliseconds / 1000 + hour * int64_t{3600} + minute * int64_t{60} + second;
}
std::string ConvertDateNumber(int number);  // "07"
}

// The texts below are in UTC.
namespace XUtility {
inline constexpr int64_t Second = 1000, Min = 60 * Second, Hour = 60 * Min, DayTime = 24 * Hour;
std::string GetTimeString(int64_t milliseconds);  // "2026-01-31 06:05:00 PM"
std::string GetTimeStampStr(int64_t seconds);     // "2026-01-31 18:05:00"
}

namespace TimeSpanExtensions {
std::string GetDateTimeString(int64_t seconds);  // "2026/1/31 18:05:00"
}

}
