#pragma once
#include <string_view>

namespace Game {

// A state of the game as the player knows it again: how far it has come, and when it was last played.
struct ProgressSummary {
    double time = 0;  // milliseconds since 1970, UTC
    int level = 1;
    int coins = 0;

    static ProgressSummary OfThisDevice();
    // Of a saved player. What cannot be read stays as above, with a line in the log.
    static ProgressSummary Read(std::string_view json);
};

}
