#pragma once
// What happens when an item is dropped on one like it, and what a merge sets off around it.
#include <vector>

#include "game/merge/model/MergeTypes.h"
#include "game/merge/rules/Drop.h"

namespace Game {

struct Merged {
    int id = -1, oldId = -1;       // what two of what became
    std::vector<int> openedBoxes;  // cells, in the order in which they opened
    int bubble = -1;               // the cell of a copy in a bubble
    int drop = -1;                 // the cell of an extra item
};

namespace BoardRules {

Drop DropOnSame(MergeBoardEnum board, int held, int cell, Merged& merged);

// Two items `oldId` met in that cell and become `id`. `productCount` is what both had given already, `extraProduct`
// what they had in store, or the uses of a tool.
Merged Merge(MergeBoardEnum board, int cell, int id, int oldId, int productCount, RefreshItemSource source,
             int extraProduct);

// Opens the boxes beside and above the cell. One that opens into a usable item opens its own neighbours.
std::vector<int> TryOpenBoxes(MergeBoardEnum board, int cell);

}
}
