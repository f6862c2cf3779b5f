#pragma once
// Merges that the board can point out to a player who pauses.
#include <utility>
#include <vector>

#include "game/merge/model/MergeTypes.h"
#include "platform/data/OrderedMap.h"

namespace Game::BoardRules {

// What the orders on the strip leave over, until the next change.
class Spares {
public:
    Spares();
    bool Has(int itemId, int count) const {
        return !needs.Has(itemId) || have.Get(itemId) - needs.Get(itemId) >= count;
    }

private:
    OrderedMap<int, int> needs, have;
};

// Pairs of cells that merge, the best first: those that clear a web, then plain items, then producers. The filter
// leaves out what orders want. Pairs of one item can be asked for; they come first, wanted or not.
std::vector<std::pair<int, int>> CalculateAutoTip(MergeBoardEnum board, bool filterTask, int targetId = -1);

}
