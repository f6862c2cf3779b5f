#pragma once
// A device clock that once ran days ahead leaves saved times in the future. What lasts for the day of such a time would
// otherwise last until that date.
#include <cstdint>

#include "platform/core/Clock.h"

namespace Game::CommonUtils {

// Sets a saved time of a later local day to now, so that it ends with today. `Time` is a Saved<int64_t>, in
// milliseconds. A clock that is put right within the day changes nothing.
template <class Time>
void CapAtToday(Time& time) {
    const int64_t now = Platform::Clock::DeviceMs();
    if (time > now && time >= Platform::Clock::NextLocalMidnight(now)) time = now;
}

}
