/*
 * Measures a gift's time left against two clocks and returns the smaller result. The first call
 * for an end sets realEnd on the clock that runs since boot, using the noted seconds if the note
 * names the same end. Later calls compare with realEnd and renew the note.
 */
#include "common/time/GiftTimer.h"

#include <algorithm>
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

// The preference holds the gift's end and the seconds that it had left.
int64_t RememberedTimeLeft(const std::string& key, int64_t end, int64_t fallback) {
    const std::string note = Preferences::GetText(key);
    const std::vector<std::string_view> words = Platform::Words(note);
    if (words.size() != 2 || Platform::ParseNumber<int64_t>(words[0]) != end) return fallback;
    const auto seconds = Platform::ParseNumber<int>(words[1]);
    return seconds ? *seconds * int64_t{1000} : fallback;
}

}

int64_t GiftTimer::TimeLeft(int64_t end, int64_t now) {
    if (end == 0) return 0;
    const int64_t realNow = Platform::Clock::MsSinceBoot();
    if (end != knownEnd) {
        // With 600 s noted and the clock set back so that end - now is 4200 s, realEnd still lies
        // 600 s ahead and limits the result.
        realEnd = realNow + RememberedTimeLeft(key, end, end - now);
        // No real count is negative, so -1 makes sure that the note below is written.
        notedSeconds = -1;
        knownEnd = end;
    }
    const int64_t mostLeft = std::max<int64_t>(realEnd - realNow, 0);

    // This runs several times a frame, but the note changes only once a second.
    if (const int64_t seconds = (mostLeft + 999) / 1000; seconds != notedSeconds) {
        // The seconds are rounded up, so 400 ms left are noted as 1 and not as 0.
        Preferences::SetText(key, Platform::Format("{0} {1}", end, seconds));
        notedSeconds = seconds;
    }
    return std::clamp<int64_t>(end - now, 0, mostLeft);
}

}
