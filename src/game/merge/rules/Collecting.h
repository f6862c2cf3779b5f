#pragma once
// Items that leave the board and give the player something for it, and rewards that come onto it.
#include "game/economy/ResData.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Math.h"

namespace Game::BoardRules {

// Turns the item in the cell into its value of the resource. Returns what the player got: a count of 0 for an empty
// cell.
ResData Harvest(MergeBoardEnum board, int cell, int resource);

// Removes a choice box from the board and puts the chosen item into the main board's reward queue. Returns false, and
// changes nothing, if the box has left the cell or the item is unknown.
bool OpenChoiceBox(MergeBoardEnum board, int cell, const MergeItemPtr& box, int chosenId);

// Takes an item out of the reward queue. An event may take a surprise box; any other item goes to the free cell nearest
// to `near`, without a refresh event, so that the view can let it fly there first.
struct TakenReward {
    int itemId = -1;  // -1 if the board is full
    int cell = -1;    // -1 if an event took it
};
TakenReward TakeReward(MergeItemPtr item, int near, Vec3 position);

}
