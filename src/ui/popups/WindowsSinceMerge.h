#pragma once
// Counts the windows that have opened since the player last merged something. Whoever comes to play is let through to
// the board after a few: what would open by itself waits for a later moment.
#include <string_view>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"

namespace Game {

class WindowsSinceMerge : public Singleton<WindowsSinceMerge> {
public:
    WindowsSinceMerge();
    bool AreEnough() const;

private:
    void NoteOpened(std::string_view path);

    OfPlayer<int> count;
};

}
