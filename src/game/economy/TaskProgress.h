#pragma once
// The hook for features that set the player tasks, such as the battle passes. Features that never see each other count
// each other's deeds here:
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

    // No table of a battle pass names these. The features post them for the stage rewards.
    CollectCard = 101,  // the id is the card's level; duplicates count
    GetStar = 102,      // wishing stars; the id is always 1, and a star count that is set lower counts down
    FinishHunt = 103,   // a level of a treasure hunt; the id is always 1
};

inline constexpr Event<TaskKind, int /*id*/, int /*count*/> taskProgress{"taskProgress"};

}
