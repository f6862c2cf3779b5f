#pragma once
// The rarer formats of a duration; TimeTexts.h has the usual ones.
#include <cstdint>
#include <string>

namespace Game {

namespace XUtility {
enum class ShowTimeStrLevel { Second, Minute, Hour, Day };  // the largest unit, which carries all the rest
// "3725", "62:05", "01:02:05" or "0d 01:02:05". A negative duration counts as 0.
std::string FormatLongToTimeStr(int64_t milliseconds, ShowTimeStrLevel level);
}

namespace TimeUtils {
std::string GetTimeMinutesString(int seconds);  // "100:00"
}

namespace TimeSpanExtensions {
std::string GetTimeStringByHourMinSec(int64_t seconds);  // "25:01:01"
std::string GetTimeStringBy_DHMS(int64_t seconds);       // "1D:01:01:01"
}

}
