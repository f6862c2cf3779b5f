#include "spare/texts/DurationTexts.h"

#include <algorithm>

#include "platform/core/Format.h"

namespace Game {

std::string XUtility::FormatLongToTimeStr(int64_t milliseconds, ShowTimeStrLevel level) {
    using Platform::Format;
    int64_t seconds = std::max<int64_t>(milliseconds, 0) / 1000, minutes = seconds / 60, hours = minutes / 60;
    switch (level) {
        case ShowTimeStrLevel::Second: return Format("{0:D2}", seconds);
        case ShowTimeStrLevel::Minute: return Format("{0:D2}:{1:D2}", minutes, seconds % 60);
        case ShowTimeStrLevel::Hour: return Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes % 60, seconds % 60);
        default: return Format("{0}d {1:D2}:{2:D2}:{3:D2}", hours / 24, hours % 24, minutes % 60, seconds % 60);
    }
}

std::string TimeUtils::GetTimeMinutesString(int seconds) {
    return Platform::Format("{0:d2}:{1:d2}", seconds / 60, seconds % 60);
}

std::string TimeSpanExtensions::GetTimeStringByHourMinSec(int64_t seconds) {
    return XUtility::FormatLongToTimeStr(seconds * 1000, XUtility::ShowTimeStrLevel::Hour);
}

std::string TimeSpanExtensions::GetTimeStringBy_DHMS(int64_t seconds) {
    constexpr int64_t day = 24 * 3600;
    seconds = std::max<int64_t>(seconds, 0);
    return Platform::Format("{0}D:{1}", seconds / day, GetTimeStringByHourMinSec(seconds % day));
}

}
