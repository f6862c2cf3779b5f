#pragma once
// Counts the windows that have opened since the player last merged something. Whoever comes to play is let through to
// the board after a few: what would open by itself waits for a later moment. Those who stay at home, or play on the
// board of an event, see the next ones after some minutes.
#include <cstdint>
#include <deque>
#include <string_view>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"

namespace Game {

class WindowsSinceMerge : public Singleton<WindowsSinceMerge> {
public:
    WindowsSinceMerge();
    bool AreEnough() const;
    // One that opens above another, such as the box of a prize, belongs to it.
    static bool Counts(std::string_view opened);

private:
    void NoteOpened(std::string_view path);

    static constexpr size_t enough = 3;
    OfPlayer<std::deque<int64_t>> last;  // when the last few have opened, as Clock::MsSinceBoot
};

}
