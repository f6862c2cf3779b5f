#pragma once
// Lengths of time in milliseconds, the unit of server times and saved times.
#include <cstdint>

namespace Platform {

inline constexpr int64_t SecondMs = 1000, MinuteMs = 60 * SecondMs, HourMs = 60 * MinuteMs, DayMs = 24 * HourMs;

}
