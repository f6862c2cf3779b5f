#pragma once
// Reads from a row of the sheets how long a phase lasts, in milliseconds. Without the row it has no length, nor if a
// slip makes it so long that the event would never open.
//
//   int64_t CandyModel::PreviewLength() const { return HoursIn(Sheets().Rules.First(), &Rules::PreheatTime); }
#include <cstdint>

#include "platform/time/Durations.h"

namespace Game {

constexpr int64_t LongestPhase = 31 * DayMs;
constexpr bool IsTimeToPlay(int minutes) {
    return minutes > 0 && minutes * MinuteMs <= LongestPhase;
}

template <class Row, class Column>
int64_t LengthIn(const Row* rules, Column column, int64_t unit) {
    const int64_t length = rules ? static_cast<int64_t>(rules->*column) * unit : 0;
    return length <= LongestPhase ? length : 0;
}
template <class Row, class Column>
int64_t MinutesIn(const Row* rules, Column column) {
    return LengthIn(rules, column, MinuteMs);
}
template <class Row, class Column>
int64_t HoursIn(const Row* rules, Column column) {
    return LengthIn(rules, column, HourMs);
}

}
