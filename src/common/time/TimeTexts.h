#pragma once
// How long something still takes, as a short text. Several kinds are in use; they differ on purpose.
#include <cstdint>
#include <string>

namespace Game {

namespace CommonUtils {
// What most countdowns show: 01:02:05, from a day on "1d 2h", or "1d 02:03" in full.
std::string FormatLongToTimeStr(int64_t milliseconds, bool usingFullFormat = false);
// 00:59, 01:00:00, "1d", "1d 01h".
std::string DisplayTimeStr(int seconds);
}

namespace TimeUtils {
// Two units: minutes and seconds, hours and minutes, or days and hours, as 02:05. Short: only the larger one, as "2h".
std::string GetTimeString(int seconds, bool shortStr);
}

}
