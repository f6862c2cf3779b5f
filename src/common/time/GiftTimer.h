#pragma once
// Keeps a gift that lasts until a saved time, such as unlimited energy, from growing when the clock is set back. It
// remembers the least time that the gift had left, also between runs, and moves the end when there seems to be more.
// Its owner asks it regularly, and whenever the time left is read.
#include <cstdint>
#include <string>
#include <utility>

namespace Game {

class GiftTimer {
public:
    explicit GiftTimer(std::string preferenceKey) : key(std::move(preferenceKey)) {}

    // Returns the end to keep, in milliseconds like both arguments: `end`, or whole seconds less. An end that it has
    // not seen before counts as a new gift. One that has passed becomes 0, so that no clock revives it.
    int64_t CorrectEnd(int64_t end, int64_t now);

private:
    std::string key;
    int64_t knownEnd = 0;
    int64_t realEnd = 0;       // the same moment in real time, which nobody can set
    int64_t notedSeconds = 0;  // the time left that the preference holds
};

}
