#pragma once
// What all order creators share: the pool of items that a customer may ask for, its filter by difficulty, and the
// weighted draw of one to three items. Nothing here keeps state.
#include <algorithm>
#include <cstdint>
#include <vector>

#include "game/orders/model/OrderTypes.h"
#include "platform/data/OrderedMap.h"

namespace Config {
struct OrderFilter;
struct OrderItem;
struct OrderRandom;
struct OrderWeight;
}

namespace Game {

// One way to fill a slot. `canCreate` may move saved timers, so the manager asks it once for each slot and pass.
struct Creator {
    bool (*canCreate)(SlotType slot);
    OrderPtr (*tryCreate)(SlotType slot, const OrderPtr& finishOrder);

    template <class T>
    static constexpr Creator Of() {
        return {&T::CanCreate, &T::TryCreateOrder};
    }
};

struct AvailableItem {
    int itemId = 0;
    int weight = 0;
    int number = 0;  // copies that a recycling order asks for
    int level = 0, inLine = 0;
    int reLine = 0;  // its first source, or 0
};
using ItemPool = std::vector<AvailableItem>;

// A negative bound is no bound.
struct DifficultyBand {
    int min = -1, max = -1;

    // Raises the upper bound by a quarter of itself for each step.
    DifficultyBand Widened(int steps) const {
        return {min, static_cast<int>(std::min<int64_t>(int64_t{max} * (4 + steps) / 4, INT32_MAX))};
    }
};

namespace CreatorCommon {

using Counts = OrderedMap<int, int>;
enum class Demand { SlotOrders, AllOrders };  // whose items are taken already

bool IsRandomOrder(const OrderPtr& order);  // it stands in one of the seven ordinary slots
Counts GetCurrentOrderItemMap(Demand demand);
Counts GetHeldOrderItems();  // on the main board and in the bag

// ---- Pools

// Favours lines that no order asks for, and in them the items above what the player holds.
ItemPool GetAvailableItems(SlotType slot, Demand demand);
// The fallback: plain weights, and items of open orders may come again.
ItemPool GetDefaultAvailableItems(SlotType slot);
int CalculateDefaultWeight(const Config::OrderItem& row, SlotType slot, const OrderPtr& lastOrder);
// When nothing fits it tries the fallback pool with a band that widens step by step.
ItemPool FilterAvailableItems(const ItemPool& pool, DifficultyBand band, const std::vector<int>& excludedLines,
                              SlotType slot);

// ---- Drawing

const Config::OrderRandom* GetOrderRandomConfig(OrderType type);
const Config::OrderFilter* GetOrderFilterConfig(const Config::OrderRandom& row);
const Config::OrderWeight* GetOrderWeightConfig(OrderType type);
const AvailableItem* RandomAvailableItemId(const ItemPool& pool);
// Makes items less likely that resemble the first one.
void AdjustAvailableItemsWeight(const AvailableItem& first, ItemPool& pool);

OrderPtr TryCreateOrder(OrderType type, SlotType slot);
OrderPtr TryCreateOrder(OrderType type, SlotType slot, const ItemPool& first, ItemPool second, ItemPool third);

}

}
