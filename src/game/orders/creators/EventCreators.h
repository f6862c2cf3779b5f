#pragma once
// The creators of the four event slots. An event makes its first order from a row when the player joins. Each
// further one comes when the manager refills the slot after the one before was served; if no item fits then, later
// passes try again.
#include "game/orders/model/OrderEvents.h"
#include "game/orders/model/OrderTypes.h"

namespace Game {

// The event has a single order.
struct CreatorLimitTime {
    static OrderPtr TryCreateOrder(const BandedOrder& row);
    static bool CanCreate(SlotType slot) { return slot == SlotType::LimitTime; }
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
};

// Walks the orders of the player's group and pays the group's reward after the last one.
struct CreatorLimitLine {
    static OrderPtr TryCreateOrder(const BandedOrder& row);
    static bool CanCreate(SlotType slot) { return slot == SlotType::LimitLine; }
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
};

// Asks for one item at a time. The last order of a stage carries the stage's reward.
struct CreatorCreazeOrder {
    static OrderPtr TryCreateOrder(const CrazeOrderEvent::OrderRow& row);
    static bool CanCreate(SlotType slot) { return slot == SlotType::CrazeOrder; }
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
};

// The event decides which order is next.
struct CreatorWeekReward {
    static OrderPtr TryCreateOrder(const BandedOrder& row);
    static bool CanCreate(SlotType slot) { return slot == SlotType::WeekReward; }
    static OrderPtr TryCreateOrder(SlotType slot, const OrderPtr& finishOrder);
};

}
