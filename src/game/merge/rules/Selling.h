#pragma once
// Selling an item from the board, and taking the sale back.
#include "game/merge/model/MergeTypes.h"

namespace Game {

struct Sale {
    MergeItemPtr item;  // null if nothing was sold
    int coins = 0;      // 0 for an item that is only thrown away
};

enum class SaleUndo {
    LacksCoins,  // nothing has changed
    InCell,
    InRewardQueue,  // another item has taken the cell
};

namespace BoardRules {

bool CanSell(const MergeItemPtr& item);  // false for every item until selling unlocks

// Returns the cell of the lowest and cheapest thing that no order wants, nor anything that it could still become. -1
// without one.
int FindSpare(MergeBoardEnum board);

// Removes the item and pays for it in one step.
Sale Sell(MergeBoardEnum board, int cell);

// Takes the coins back and returns the item that was sold from the cell.
SaleUndo UndoSale(MergeBoardEnum board, int cell, const MergeItemPtr& item);

}
}
