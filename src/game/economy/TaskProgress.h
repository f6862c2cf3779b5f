#pragma once
// The hook for features that set the player tasks, such as the battle passes. Features that never see each other count
// each other's deeds here:
//
//   taskProgress.Listen({this, [this](TaskType kind, int id, int count) { Advance(kind, id, count); }});
//
// The game posts it, so listeners run at the bus's next frame step and never in the middle of a move.
#include "common/events/Event.h"

namespace Game {

// The numbers are the task types of the tables.
enum class TaskType : int {
    Serve = 1,       // an order; the id is always 1
    MergerItem = 2,  // the id is what a cell now holds, or -1 if it was emptied
    Consume = 3,     // the id is the resource
    MergerNum = 4,   // a merge; the id is always 1
    GetRes = 5,      // the id is the resource; only the debug options tell of it

    // No table of a battle pass names these. The features post them for the stage rewards.
    CollectCard = 101,  // the id is the card's level; duplicates count
    GetStar = 102,      // wishing stars; the id is always 1, and a star count that is set lower counts down
    FinishHunt = 103,   // a level of a treasure hunt; the id is always 1
};

inline constexpr Event<TaskType, int /*id*/, int /*count*/> taskProgress{"BATTLE_PASS_TASK_REFRESH"};

}
