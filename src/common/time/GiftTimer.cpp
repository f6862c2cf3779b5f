#include "common/time/GiftTimer.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <vector>

#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "platform/core/Words.h"
#include "platform/data/Preferences.h"

namespace Game {

using Platform::Preferences;

namespace {

constexpr int64_t GiftTolerance = 2000;  // Clocks are put right by this many milliseconds in honest play.

// The preference holds the gift's end and the seconds that it had left.
int64_t RememberedTimeLeft(const std::string& key, int64_t end, int64_t fallback) {
    const std::string note = Preferences::GetText(key);
    const std::vector<std::string_view> words = Platform::Words(note);
    if (words.size() != 2 || Platform::ParseNumber<int64_t>(words[0]) != end) return fallback;
    const auto seconds = Platform::ParseNumber<int>(words[1]);
    return seconds ? *seconds * int64_t{1000} : fallback;
}

}

int64_t GiftTimer::CorrectEnd(int64_t end, int64_t now) {
    if (end == 0) return knownEnd = 0;
    const int64_t realNow = std::llround(Platform::Clock::RealTime() * 1000);
    if (end != knownEnd) realEnd = realNow + RememberedTimeLeft(key, end, end - now);

    // Whichever of the two clocks leaves the gift less time is right.
    const int64_t leftByClock = end - now, leftByRealTime = realEnd - realNow;
    if (const int64_t gained = leftByClock - leftByRealTime; gained > GiftTolerance) end -= gained / 1000 * 1000;
    realEnd = realNow + std::min(leftByRealTime, end - now);
    if (end <= now) {
        Preferences::Delete(key);
        return knownEnd = 0;
    }

    // This runs several times a frame, but the note changes only once a second.
    if (const int64_t seconds = (end - now + 999) / 1000; seconds != notedSeconds || end != knownEnd) {
        Preferences::SetText(key, Platform::Format("{0} {1}", end, seconds));
        notedSeconds = seconds;
    }
    return knownEnd = end;
}

}
