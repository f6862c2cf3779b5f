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

    std::function<int()> energyMultiplier;

    // Orders.
    std::function<bool(int itemId)> isOrderItemWanted;       // by an order that the player sees
    std::function<bool(int itemId)> isOrderItemReady;        // by one that can be served
    std::function<OrderedMap<int, int>()> orderNeeds;        // items of all orders, and how many
    std::function<bool(int orderId)> isOrderFinished;        // the player has served it once
    std::function<Value(int itemId)> createOrderForNewItem;  // the order that a first find brings, or none

    CallbackList<MergeBoardEnum> boardTouched;  // the player picked something up

    // Events.
    std::function<bool()> isDollEventOpen;  // its dolls can be moved
    std::function<bool()> isEnergyDoubled;  // by the combo
    // Items of events that a tap uses: true when the event takes them. Surprise boxes come right out of the reward
    // queue, cell -1.
    using ItemUse = std::function<bool(const TableMergeItem&, MergeBoardEnum, int cell, Vec3 position)>;
    OrderedMap<MergeItemType, ItemUse> itemUses;
    std::function<int(int itemId)> bubbleDiscount;  // percent of the price; 0: the full one
    std::function<void(int cell)> videoBubbleMade;  // on the main board; a video would free it
    // The event whose board has mines: whether it runs, its tool, and where outputs wait that find no free cell.
    struct Mines {
        std::function<bool()> isOpened, hasHoe, spendHoe;
        std::function<void(int itemId, int cell)> queueItem;
        std::function<void()> hoeUsed;  // when all has settled
    };
    OrderedMap<MergeBoardEnum, Mines> mines;
    // Two items became one on the main board: cell, item, place in the world. Places: 10 balloon race, 20 mole race,
    // 30 combo, 40 daily loop, 50 stage rewards, 60 cat swimming, 70 fish culture.
    PlacedCallbacks<int, int, Vec3> merged;
    // Energy was spent on a producer and its output lies on the board. Places: 10 energy race, 20 stage rewards,
    // 30 butterfly workshop, 40 watermelon, 50 newbie room, 60 moments of light, 70 garden treasure, 80 treasure hunt,
    // 90 golden egg, 100 ads, 110 combo, 120 solo race, 130 candy.
    struct EnergyTap {
        MergeBoardEnum board;
        int cell, producerId, outputId;
        int energy;     // the price, even if energy is unlimited
        int doublings;  // of the energy multiplier: 3 at eight times
        Vec3 position;  // of the producer in the world, on the main board
    };
    PlacedCallbacks<const EnergyTap&> energyTapped;
};

}
