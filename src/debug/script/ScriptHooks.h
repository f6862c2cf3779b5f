#pragma once
// Rows with which features extend the script commands. Add them with feature.Add(...), from a file in debug/features/.
#include <string>
#include <string_view>

#include "framework/DebugEntries.h"
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Game {

// A step on the shortest way to the merge board, such as finishing the tutorial or leaving the home screen.
// `option board` calls the steps once a frame, in order, up to the first one that is not done yet.
struct BoardShortcut {
    enum class Order { Login, Tutorial, Story, PopUps, Screen } order;
    bool (*advance)();  // returns true when nothing is left to do
};

// `until idle` waits while any of these reports work, such as a flight or a queued reward.
struct BusyCheck {
    bool (*isBusy)();
};

// A `server` command returns only when none of these reports that the game has yet to hear of the change.
struct ServerNews {
    bool (*isOnItsWay)();
};

// Numbered things that are not nodes of a window: `tap cell 31`, `drag cell 30 31`.
struct TouchTarget {
    std::string_view name;
    Vec2 (*locate)(int number);  // returns screen pixels; throws ScriptFailure if there is no such thing
    int (*numberOf)(const std::string& text) = ScriptInteger;  // things may have names, too
};

}
