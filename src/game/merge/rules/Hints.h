#pragma once
// Merges that the board can point out to a player who pauses.
#include <utility>
#include <vector>

#include "game/merge/model/MergeTypes.h"

namespace Game::BoardRules {

// Pairs of cells that merge, the best first: those that clear a web, then plain items, then producers. The filter
// leaves out what orders want. Pairs of one item can be asked for; they come first, wanted or not.
std::vector<std::pair<int, int>> CalculateAutoTip(MergeBoardEnum board, bool filterTask, int targetId = -1);

}
