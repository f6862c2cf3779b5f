#pragma once
// Items that leave the board and give the player something for it.
#include "game/economy/ResData.h"
#include "game/merge/model/MergeTypes.h"

namespace Game::BoardRules {

// Turns the item in the cell into its value of the resource. Returns what the player got: a count of 0 for an empty
// cell.
ResData Harvest(MergeBoardEnum board, int cell, int resource);

// Removes a choice box from the main board and puts the chosen item into the reward queue. Returns false, and changes
// nothing, if the box has left the cell or the item is unknown.
bool OpenChoiceBox(int cell, const MergeItemPtr& box, int chosenId);

}
