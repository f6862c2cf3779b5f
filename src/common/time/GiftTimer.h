#pragma once
// Tells how long a gift that lasts until a saved time, such as unlimited energy, still has. The end stays as it was
// saved, so a clock that is wrong for a moment takes nothing away. Setting the clock back adds nothing either: the gift
// never has more left than it had before, less the real time since. That is remembered between runs.
// Its owner asks it regularly, and whenever the time left is read.
#include <cstdint>
#include <string>
#include <utility>

namespace Game {

class GiftTimer {
public:
    explicit GiftTimer(std::string preferenceKey) : key(std::move(preferenceKey)) {}

    // In milliseconds, like both arguments. An end that it has not seen before counts as a new gift.
    int64_t TimeLeft(int64_t end, int64_t now);

private:
    std::string key;
    int64_t knownEnd = 0;
    int64_t realEnd = 0;        // at the latest, in real time, which nobody can set
    int64_t notedSeconds = -1;  // the time left that the preference holds
};

}
