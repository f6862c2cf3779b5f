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
    if (const int64_t gained = end - now - (realEnd - realNow); gained > GiftTolerance) end -= gained / 1000 * 1000;
    realEnd = std::min(realEnd, realNow + end - now);
    if (end <= now) {
        Preferences::Delete(key);
        return knownEnd = 0;
    }
    Preferences::SetText(key, Platform::Format("{0} {1}", end, (end - now + 999) / 1000));
    return knownEnd = end;
}

}
