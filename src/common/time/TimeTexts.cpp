/*
 * Splits a remaining time into units by whole-number division and picks a format by the largest
 * unit that is not zero. Plain digits go through Format, while a number with its unit goes through
 * Count, which asks TimeUnits for the word. The functions that take milliseconds treat negative
 * values as 0.
 */
#include "common/time/TimeTexts.h"

#include <algorithm>

#include "common/time/TimeUnits.h"
#include "framework/Game.h"
#include "platform/core/Format.h"

namespace Game {

namespace {

// "2h", in the player's language.
std::string Count(int64_t number, char unit) {
    return std::to_string(number) + TimeUnits::Get().Of(unit);
}

}

std::string CommonUtils::FormatLongToTimeStr(int64_t milliseconds, bool usingFullFormat) {
    int64_t all = std::max<int64_t>(milliseconds, 0) / 1000;
    int64_t days = all / 86400, hours = all / 3600 % 24, minutes = all / 60 % 60, seconds = all % 60;
    if (days == 0) return Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds);
    if (usingFullFormat) return Count(days, 'd') + Format(" {0:D2}:{1:D2}", hours, minutes);
    // Minutes are rounded only when no full hour is left over: a day and 45 minutes gives "1d 1h",
    // a day and 20 minutes "1d".
    if (hours == 0 && minutes >= 30) hours = 1;
    return hours > 0 ? Count(days, 'd') + " " + Count(hours, 'h') : Count(days, 'd');
}

std::string CommonUtils::DisplayTimeStr(int seconds) {
    int days = seconds / 86400, hours = seconds / 3600, minutes = seconds / 60 % 60;
    if (hours == 0) return Format("{0:D2}:{1:D2}", minutes, seconds % 60);
    if (seconds < 86400) return Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds % 60);
    if (hours == days * 24) return Count(days, 'd');
    // `hours` includes those of the days: 90000 s are 25 hours, shown as "1d 01h".
    return Count(days, 'd') + Format(" {0:D2}", hours - days * 24) + TimeUnits::Get().Of('h');
}

std::string CommonUtils::IconTimeStr(int64_t milliseconds) {
    int64_t seconds = std::max<int64_t>(milliseconds, 0) / 1000, hours = seconds / 3600, minutes = seconds / 60 % 60;
    if (hours >= 24) return FormatLongToTimeStr(milliseconds);
    if (hours == 0) return Format("{0:D2}:{1:D2}", minutes, seconds % 60);
    // From ten hours on the minutes are dropped, so 15 hours and 40 minutes give "15h".
    return hours >= 10 || minutes == 0 ? Count(hours, 'h') : Count(hours, 'h') + " " + Count(minutes, 'm');
}

std::string TimeUtils::GetTimeString(int seconds, bool shortStr) {
    int days = seconds / 86400, hours = seconds / 3600, minutes = seconds / 60 % 60;
    // The short form rounds down, so 59 s give "0m".
    if (hours == 0) return shortStr ? Count(minutes, 'm') : Format("{0:D2}:{1:D2}", minutes, seconds % 60);
    if (days > 0) return shortStr ? Count(days, 'd') : Format("{0:D2}:{1:D2}", days, hours - days * 24);
    return shortStr ? Count(hours, 'h') : Format("{0:D2}:{1:D2}", hours, minutes);
}

}
