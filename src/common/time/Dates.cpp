/*
 * Converts between time stamps, calendar dates and texts. GetDateTime and TimeUtils::GetTimeStamp
 * are the two directions in UTC. Local time comes in through Clock, either by ToLocal or by
 * subtracting the zone's offset.
 */
#include "common/time/Dates.h"

#include <ctime>

#include "platform/core/Format.h"

namespace Game {

LocalDate TimeUtils::GetDateTime(int64_t milliseconds) {
    // Rounds down rather than towards zero: -1 ms becomes second -1, which is 23:59:59 on the last
    // day of 1969.
    std::time_t time = milliseconds / 1000 - (milliseconds % 1000 < 0);
    std::tm parts{};
    gmtime_r(&time, &parts);
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour,
            parts.tm_min,         parts.tm_sec,     parts.tm_wday};
}

int64_t TimeUtils::GetTimeStamp(const LocalDate& utc) {
    std::tm parts{utc.second, utc.minute, utc.hour, utc.day, utc.month - 1, utc.year - 1900};
    return int64_t{timegm(&parts)} * 1000;
}

std::string TimeUtils::GetDateTimeString(const LocalDate& utc) {
    return GetDateByTimeStamp(GetTimeStamp(utc));
}

std::string TimeUtils::GetDateByTimeStamp(int64_t milliseconds) {
    return FormatDate("yyyy-MM-dd  HH:mm:ss", Clock::ToLocal(milliseconds));
}

int64_t CommonUtils::GetUTCTime() {
    // GetTimeStamp is in milliseconds here but the offset in seconds, hence the factor.
    return GetTimeStamp() - Clock::ZoneOffsetSeconds(GetTimeStamp()) * XUtility::Second;
}

int64_t CommonUtils::ConvertDateTimeToTimeStamp(const LocalDate& local) {
    // The offset depends on the instant that is sought, so a first guess picks it.
    int64_t asUtc = TimeUtils::GetTimeStamp(local), guess = asUtc - Clock::ZoneOffsetSeconds(asUtc) * XUtility::Second;
    // Where the offset goes from -5 h to -4 h at 07:00 UTC, local 03:30 gives the guess 08:30,
    // whose offset of -4 h leads to 07:30.
    return asUtc - Clock::ZoneOffsetSeconds(guess) * XUtility::Second;
}

std::string CommonUtils::ConvertDateNumber(int number) {
    return Format("{0:D2}", number);
}

std::string XUtility::GetTimeString(int64_t milliseconds) {
    return FormatDate("yyyy-MM-dd hh:mm:ss tt", TimeUtils::GetDateTime(milliseconds));
}

std::string XUtility::GetTimeStampStr(int64_t seconds) {
    return FormatDate("yyyy-MM-dd HH:mm:ss", TimeUtils::GetDateTime(seconds * Second));
}

std::string TimeSpanExtensions::GetDateTimeString(int64_t seconds) {
    return FormatDate("yyyy/M/d HH:mm:ss", TimeUtils::GetDateTime(seconds * XUtility::Second));
}

}
