#include "common/time/TimeTexts.h"

#include <algorithm>

#include "framework/Game.h"
#include "platform/core/Format.h"

namespace Game {

std::string CommonUtils::FormatLongToTimeStr(int64_t milliseconds, bool usingFullFormat) {
    int64_t all = std::max<int64_t>(milliseconds, 0) / 1000;
    int64_t days = all / 86400, hours = all / 3600 % 24, minutes = all / 60 % 60, seconds = all % 60;
    if (days == 0) return Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds);
    if (usingFullFormat) return Format("{0}d {1:D2}:{2:D2}", days, hours, minutes);
    if (hours == 0 && minutes >= 30) hours = 1;
    return hours > 0 ? Format("{0}d {1}h", days, hours) : Format("{0}d", days);
}

std::string CommonUtils::DisplayTimeStr(int seconds) {
    int days = seconds / 86400, hours = seconds / 3600, minutes = seconds / 60 % 60;
    if (hours == 0) return Format("{0:D2}:{1:D2}", minutes, seconds % 60);
    if (seconds < 86400) return Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds % 60);
    return hours == days * 24 ? Format("{0}d", days) : Format("{0}d {1:D2}h", days, hours - days * 24);
}

std::string CommonUtils::IconTimeStr(int64_t milliseconds) {
    int64_t seconds = std::max<int64_t>(milliseconds, 0) / 1000, hours = seconds / 3600, minutes = seconds / 60 % 60;
    if (hours >= 24) return FormatLongToTimeStr(milliseconds);
    if (hours == 0) return Format("{0:D2}:{1:D2}", minutes, seconds % 60);
    return hours >= 10 || minutes == 0 ? Format("{0}h", hours) : Format("{0}h {1}m", hours, minutes);
}

std::string TimeUtils::GetTimeString(int seconds, bool shortStr) {
    int days = seconds / 86400, hours = seconds / 3600, minutes = seconds / 60 % 60;
    if (hours == 0) return shortStr ? Format("{0}m", minutes) : Format("{0:D2}:{1:D2}", minutes, seconds % 60);
    if (days > 0) return shortStr ? Format("{0}d", days) : Format("{0:D2}:{1:D2}", days, hours - days * 24);
    return shortStr ? Format("{0}h", hours) : Format("{0:D2}:{1:D2}", hours, minutes);
}

}
