#pragma once
// Taps on producers, and those that work by themselves.
#include "game/merge/model/MergeTypes.h"

namespace Game {

// What a tap on a producer led to.
enum class Tap {
    None,     // it gives nothing
    Opening,  // it is still being activated
    NoEnergy,
    BoardFull,
    Recharging,
    Produced,
    UsedUp,  // it had given its last and became something else
};

namespace BoardRules {

// The player taps the selected producer. One step: the energy is spent, the output lies on the board, the producer has
// booked it.
Tap OperateItem(MergeBoardEnum board, int cell);

// Puts what is due by time, and what waits inside, into free cells next to the producer. How many came out.
int ReleaseTimedOutputs(MergeBoardEnum board, int cell);

// A new item flies from one cell into a free one. False, and nothing has changed, when it cannot be.
bool ProductOneItem(MergeBoardEnum board, int from, int to, int id, RefreshItemSource source, MergeItemStatus state);

// Puts a new item into the free cell nearest to `from`. On a full board it goes to EventBoard::QueueItem, and the
// result is false.
bool ProductOrQueue(MergeBoardEnum board, int from, int id);

}
}
