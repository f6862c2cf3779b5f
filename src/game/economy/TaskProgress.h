#pragma once
// The hook for features that set the player tasks, such as the battle passes:
//
//   taskProgress.Listen({this, [this](TaskKind kind, int id, int count) { Advance(kind, id, count); }});
//
// The game posts it, so listeners run at the bus's next frame step and never in the middle of a move.
#include "common/events/Event.h"

namespace Game {

// The numbers are the task types of the tables.
enum class TaskKind : int {
    ServeOrder = 1,  // the id is always 1
    GetItem = 2,     // the id is what a cell now holds, or -1 if it was emptied
    Spend = 3,       // the id is the resource
    Merge = 4,       // the id is always 1
};

inline constexpr Event<TaskKind, int /*id*/, int /*count*/> taskProgress{"taskProgress"};

}
