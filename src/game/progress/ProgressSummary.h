#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/data/OrderedMap.h"

namespace Game {

// A state of the game as the player knows it again: how far it has come, and when it was last played.
struct ProgressSummary {
    double time = 0;  // milliseconds since 1970, UTC
    int level = 1;
    int coins = 0;
    uint32_t purchases = 0;
    Platform::OrderedMap<std::string, uint64_t> playedAt;  // by device

    // Whether nothing has been played or bought in `other` that is not in here too.
    bool GoesOnFrom(const ProgressSummary& other) const;

    static ProgressSummary OfThisDevice();
    // Of a saved player. What cannot be read stays as above, with a line in the log.
    static ProgressSummary Read(std::string_view json);
};

}
