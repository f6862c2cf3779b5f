#pragma once
// The types in which everybody speaks about orders.
#include <memory>
#include <vector>

#include "framework/Game.h"

namespace Sdk {
class StorageOrder;
class StorageOrderItem;
}

namespace Game {

using OrderPtr = std::shared_ptr<StorageOrderItem>;  // sdk/storage/records/Order.h
using OrderList = std::vector<OrderPtr>;

// A slot holds one open order. Only MergeLineFix may hold several.
enum class SlotType : int {
    Slot1 = 1,
    Slot2,
    Slot3,
    Slot4,
    Slot5,
    Slot6,
    Slot7,
    LimitTime = 50,
    LimitLine = 55,
    CrazeOrder = 60,
    MergeLineFix = 70,
    WeekReward = 80,
};

// The kind of creator that made an order. Event types have the numbers of their slots.
enum class OrderType : int {
    Fix = 0,
    Random1 = 1,
    Random2 = 5,
    Random3 = 6,
    Random4 = 7,
    Random5 = 10,
    Random6 = 15,  // recycles spare items
    Free = 30,
    LimitTime = 50,
    LimitLine = 55,
    CrazeOrder = 60,
    MergeLineFix = 70,
    WeekReward = 80,
    Total = 99999,  // no order has it
};

// The column `Type` of the customer table.
namespace HeadType {
inline constexpr int Neighbour = 0, Event = 1, Week = 2;
}

SlotType SlotOf(const StorageOrderItem& order);
OrderType TypeOfOrder(const StorageOrderItem& order);
// Limited-time, order-line, craze and week-reward orders belong to events.
bool IsEventOrder(const StorageOrderItem& order);

}
