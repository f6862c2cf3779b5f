#pragma once
// Reads from a row of the sheets how long a phase lasts, in milliseconds. Without the row it has no length.
//
//   int64_t CandyModel::PreviewLength() const { return HoursIn(Sheets().Rules.First(), &Rules::PreheatTime); }
#include <cstdint>

#include "platform/time/Durations.h"

namespace Game {

template <class Row, class Column>
int64_t MinutesIn(const Row* rules, Column column) {
    return rules ? static_cast<int64_t>(rules->*column) * MinuteMs : 0;
}
template <class Row, class Column>
int64_t HoursIn(const Row* rules, Column column) {
    return rules ? static_cast<int64_t>(rules->*column) * HourMs : 0;
}

}
