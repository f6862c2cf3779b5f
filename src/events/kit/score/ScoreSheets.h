#pragma once
// The two sheets by which merges and orders bring points. They look alike in every event that has them.
#include "config/Table.h"
#include "framework/Game.h"

namespace Sdk {
class StorageOrderItem;
}

namespace Game {

// The points for merging the item with that id.
struct ItemPoints {
    Field<int> Id{"Id"}, Price{"Price"};
};

// The value of an order in the slot with that id is divided by the coefficient.
struct OrderPoints {
    Field<int> Id{"Id"}, Coefficient{"Coefficient"};

    int ScoreOf(int value) const;  // at least 1
};

// These return 0 for an item or a slot without a row.
int PointsOf(const Config::Table<ItemPoints>& rows, int itemId);
int PointsOf(const Config::Table<OrderPoints>& rows, const StorageOrderItem& order);

}
