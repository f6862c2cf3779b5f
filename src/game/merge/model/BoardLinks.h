#pragma once
// Where the rest of the game joins the merge boards. Each owner sets its line at start-up; until then the answer is the
// one given here.
#include <functional>
#include <vector>

#include "common/events/PlacedCallbacks.h"
#include "framework/Singleton.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Math.h"
#include "platform/core/Value.h"
#include "platform/data/OrderedMap.h"

namespace Game {

class BoardLinks : public Singleton<BoardLinks> {
public:
    BoardLinks();

    // How an event's board looks at first: a row for each cell in order. Boards without a layout begin empty.
    struct Cell {
        int itemId = -1;
        MergeItemStatus state = MergeItemStatus::open, unlockState = MergeItemStatus::locked;
        std::vector<int> replaceItems;
    };
    OrderedMap<MergeBoardEnum, std::function<std::vector<Cell>()>> layouts;
    std::function<int(MergeBoardEnum)> rowsScrolled;  // of the two boards that scroll

    // Economy.
    std::function<int()> playerLevel;       // as saved
    std::function<int()> energyMultiplier;  // 1

    // Orders.
    std::function<bool(int itemId)> isOrderItemWanted;      // by an order that the player sees
    std::function<Value(int itemId)> createOrderForNewItem;  // the order that a first find brings, or none

    // Events.
    std::function<int(int itemId)> bubbleDiscount;  // percent of the price; 0: the full one
    // Two items became one on the main board: cell, item, place in the world. Places: 10 balloon race, 20 mole race,
    // 30 combo, 40 daily loop, 50 stage rewards.
    PlacedCallbacks<int, int, Vec3> merged;
};

}
