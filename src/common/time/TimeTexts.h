#pragma once
// Formats a remaining time as a short text. The formats differ on purpose.
#include <cstdint>
#include <string>

namespace Game {

namespace CommonUtils {
// Most countdowns use this format: 01:02:05, from a day on "1d 2h", or "1d 02:03" in full.
std::string FormatLongToTimeStr(int64_t milliseconds, bool usingFullFormat = false);
// 00:59, 01:00:00, "1d", "1d 01h".
std::string DisplayTimeStr(int seconds);
// For icons, which have little room: "1d 2h", "15h", "3h 20m", 39:54.
std::string IconTimeStr(int64_t milliseconds);
}

namespace TimeUtils {
// Shows two units: minutes and seconds, hours and minutes, or days and hours, as 02:05. With `shortStr` it shows only
// the larger one, as "2h".
std::string GetTimeString(int seconds, bool shortStr);
}

}
