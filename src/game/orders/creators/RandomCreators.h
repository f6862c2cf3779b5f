#pragma once
// The creators that refill the seven ordinary slots. Each slot has a saved timer under its number: absent or -1 lets
// the next order come at once, 0 means that one was just allowed, and anything else is the second its wait began.
#include "game/orders/creators/CreatorCommon.h"

namespace Game {

namespace CreatorCommon {
// The timed rule: the first order comes at once, and the first attempt after it was served starts the wait.
bool CanCreate(OrderType type, SlotType slot);
void ResetRefreshTime(SlotType slot);
}

// Draws random orders of one type for one slot, by the timed rule.
template <OrderType type, SlotType ownSlot>
struct TimedCreator {
    static bool CanCreate(SlotType slot) { return slot == ownSlot && CreatorCommon::CanCreate(type, slot); }
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr&) { return CreatorCommon::TryCreateOrder(type, slot); }
    static void ResetRefreshTime(OrderType orderType) {
        if (orderType == type) CreatorCommon::ResetRefreshTime(ownSlot);
    }
};

// Fills slots 1 and 2 from one budget. When that is used up, each slot waits before a new batch begins.
struct CreatorRandom1 : TimedCreator<OrderType::Random1, SlotType::Slot1> {
    static bool CanCreate(SlotType slot);
    static void ResetRefreshTime(OrderType orderType);
};

// Skips its wait when the board holds every item that the other customers want.
struct CreatorRandom2 : TimedCreator<OrderType::Random2, SlotType::Slot3> {
    static bool CanCreate(SlotType slot);
};

using CreatorRandom3 = TimedCreator<OrderType::Random3, SlotType::Slot4>;
// These two are crossed on purpose: the tables and saves rely on it.
using CreatorRandom4 = TimedCreator<OrderType::Random5, SlotType::Slot5>;
using CreatorRandom5 = TimedCreator<OrderType::Random4, SlotType::Slot6>;

// Asks in slot 7 for copies of an item that the player has too many of. An attempt that finds none costs no wait.
struct CreatorRecycle {
    static bool CanCreate(SlotType slot);
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
    static OrderPtr CreateFreeOrder(OrderType type, SlotType slot);
    static ItemPool GetFreeAvailableItems(SlotType slot);

private:
    static inline int64_t timerBeforeCheck = 0;  // CanCreate hands it to the TryCreateOrder that follows
};

}
