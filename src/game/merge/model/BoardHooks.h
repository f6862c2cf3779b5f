#pragma once
// Where other features join the merge boards: hooks that react to play, questions that one feature answers, and
// registry rows for events that bring a board or an item of their own.
#include <memory>
#include <vector>

#include "framework/OrderedCallbacks.h"
#include "framework/Registry.h"
#include "framework/Replaceable.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Math.h"
#include "platform/core/Value.h"
#include "platform/data/OrderedMap.h"

namespace Game {

struct CellChange;
class MergeMainController;

// --- Hooks

enum class MergedOrder { BalloonRace, MoleRace, Combo, DailyLoop, StageRewards, CatSwimming, FishCulture, Other };

enum class EnergyTapOrder {
    EnergyRace,
    StageRewards,
    ButterflyWorkshop,
    Watermelon,
    NewbieRoom,
    MomentsOfLight,
    GardenTreasure,
    TreasureHunt,
    GoldenEgg,
    Combo,
    SoloRace,
    Candy,
    Other,
};

enum class MergeScreenOrder { Orders, Balloon };

struct EnergyTap {
    MergeBoardEnum board;
    int cell, producerId, outputId;
    int energy;     // the price, even if energy is unlimited
    int doublings;  // of the energy multiplier: 3 at eight times
    Vec3 position;  // the producer's world position
};

class BoardHooks : public Singleton<BoardHooks> {
public:
    // Two items became one on the main board. The cell has its new view by now.
    OrderedCallbacks<MergedOrder, int /*cell*/, int /*itemId*/, Vec3 /*worldPosition*/> merged;
    // Energy was spent on a producer, and its output lies on the board.
    OrderedCallbacks<EnergyTapOrder, const EnergyTap&> energyTapped;
    // The player picked up an item.
    CallbackList<MergeBoardEnum> boardTouched;
    // A bubble that a video would open has appeared.
    CallbackList<MergeBoardEnum, int /*cell*/> videoBubbleMade;
    // The merge screen was built. Features attach their views to it here.
    OrderedCallbacks<MergeScreenOrder, MergeMainController&> screenMade;
    // The merge screen came into view. Events that have ended take their leftover items off the board here.
    CallbackList<MergeMainController&> screenShown;
    // Runs when the merge screen comes into view, and then once a second while it shows.
    CallbackList<MergeMainController&> screenTicked;
    // The tutorial has run the checks of the core game on the merge screen.
    CallbackList<> guideChecked;
    // The player owns an item of this kind for the first time. The cell is -1 if it is not on a board.
    CallbackList<MergeBoardEnum, int /*cell*/, const MergeItemPtr&> itemFound;
};

// --- Questions

// The order model answers this.
class BoardOrders : public Replaceable<BoardOrders> {
public:
    virtual bool IsItemWanted(int /*itemId*/) const { return false; }  // by an order that the player sees
    virtual bool IsItemReady(int /*itemId*/) const { return false; }   // for an order that can be served
    virtual OrderedMap<int, int> NeededItems() const { return {}; }    // counts by item id, over all orders
    virtual bool IsFinished(int /*orderId*/) const { return false; }   // whether the player has ever served it
    // Returns the order that the first find of an item brings, or an empty value.
    virtual Value CreateOrderForNewItem(int /*itemId*/) { return {}; }
};

// The decoration answers this, for the badge on the merge screen's home button.
class AffordableDecorations : public Replaceable<AffordableDecorations> {
public:
    virtual int Count() const { return 0; }
};

// The event that brings dolls answers this. They can be moved only while it is open.
class DollEvent : public Replaceable<DollEvent> {
public:
    virtual bool IsOpen() const { return false; }
    virtual std::vector<int> PresetQueue() const { return {}; }  // what a doll gives, tap by tap
};

// The combo event answers this.
class ComboBonus : public Replaceable<ComboBonus> {
public:
    virtual bool IsEnergyDoubled() const { return false; }
};

// The feature that makes bubbles cheaper answers this.
class BubbleDiscount : public Replaceable<BubbleDiscount> {
public:
    virtual int PercentOfPrice(int /*itemId*/) const { return 0; }  // what is left to pay; 0 means the full price
};

// --- Registry rows

struct BoardCell {
    int itemId = -1;
    MergeItemStatus state = MergeItemStatus::open, unlockState = MergeItemStatus::locked;
    std::vector<int> replaceItems;
};

// The rules that an event adds to its own board. They run in the same step as the change, with or without a view.
//
//   feature.Add(BoardKind{MergeBoardEnum::NewbieRoom, "NewbieRoom", 4, 4, "..."});
//   feature.Add(EventBoardRow{MergeBoardEnum::NewbieRoom, std::make_shared<NewbieRoomBoard>()});
class EventBoard {
public:
    // Returns the board's row, or one with the answers below if it has none.
    static EventBoard& Of(MergeBoardEnum board);
    virtual ~EventBoard() = default;

    // Returns the cells of a new board, in order. Without any, the board begins empty.
    virtual std::vector<BoardCell> Layout() const { return {}; }
    virtual int RowsScrolled() const { return 0; }
    virtual void OnScrolled(int /*rows*/) {}  // saves that RowsScrolled has risen by so many

    // An item was made on the board.
    virtual void OnNewItem(const CellChange&) {}
    // An item was used up and has left its cell: a treasure, a token, an empty box, a spent tool.
    virtual void OnUseItem(int /*cell*/, int /*itemId*/) {}
    // Runs after every merge that left no bubble; see BoardRules::ProductOrQueue. A returned row is reported to
    // analytics as the merge's bonus.
    virtual const TableMergeItem* MergeToProductActivity(int /*cell*/, const TableMergeItem& /*newConfig*/,
                                                         const TableMergeItem& /*oldConfig*/) {
        return nullptr;
    }
    // Saves an item for which the board has no room: an output without a free cell, or one whose row scrolled away.
    virtual void QueueItem(int /*itemId*/, int /*cell*/) {}

    // Only boards with mines override these.
    virtual bool CanMine() const { return false; }  // whether the event is open
    virtual bool HasHoe() const { return false; }
    virtual bool SpendHoe() { return false; }
    virtual void OnHit() {}  // runs after all that a hit changes, for which SpendHoe has paid
};

struct EventBoardRow {
    MergeBoardEnum board;
    std::shared_ptr<EventBoard> event;
};

// Lets an event take its items when they are tapped. Surprise boxes come straight from the reward queue, with cell -1.
// Several rows may share a type: they are asked until one takes the item. The board then removes it, and plays the
// sound of its type. Tokens (types 34, 35 and 101 to 103) are removed even if no row takes them.
struct ItemUse {
    MergeItemType type;
    bool (*use)(const TableMergeItem& row, MergeBoardEnum board, int cell, Vec3 position);  // true if it took the item
};

}

extern template class Framework::Singleton<Game::BoardHooks>;
