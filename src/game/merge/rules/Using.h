#pragma once
// What a tap on the selected item does if the item is used up by it: treasures, boosters and the items of events.
#include "game/economy/ResData.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Math.h"

namespace Game {

struct ItemUsed {
    const TableMergeItem* row = nullptr;  // null if the cell holds nothing usable
    bool isGone = false;                  // the item has left the board
    ResData gain = {0, 0};                // what a treasure paid
};

namespace BoardRules {

// Removes the item and gives what it holds in one step. Items without a use stay, and so does a choice box.
ItemUsed UseItem(MergeBoardEnum board, int cell);

// Removes an item that its use has consumed, and tells the board's event: a treasure, an empty box, a spent tool.
void UseUp(MergeBoardEnum board, int cell);

// Offers an item to the rows of Registry<ItemUse> for its type. Returns whether one took it.
bool OfferToEvents(const TableMergeItem& row, MergeBoardEnum board, int cell, Vec3 position);

// Turns a bubble into what a burst one leaves. Returns false if the cell holds no bubble.
enum class Burst { Expired, Popped };
bool BurstBubble(MergeBoardEnum board, int cell, Burst cause);

}
}
