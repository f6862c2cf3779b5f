#pragma once
// The creators whose orders are not drawn from the pool.
#include "game/orders/model/OrderTypes.h"

namespace Game {

// Hands out the scripted opening, row by row. A row waits for its level and for one of its slots.
struct CreatorFix {
    static bool CanCreate(SlotType slot);
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
};

// From the second day on it asks every eight hours for something that already lies on the board.
struct CreatorFree {
    static bool CanCreate(SlotType slot);
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
};

// Makes the scripted order that follows the first find of an item. The board model calls it.
struct CreatorMergeLineFix {
    static OrderPtr TryCreateOrder(int itemId);
};

}
