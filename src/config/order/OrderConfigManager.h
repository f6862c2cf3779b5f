#pragma once
// What customers order: the scripted orders of the first levels, the rules by which all others are drawn, what items
// are worth, and the customers themselves.
#include <optional>

#include "config/FeatureConfig.h"

namespace Config {

// The only row holds the numbers that count for all orders. Prices are in coins.
struct OrderCommon {
    Field<int> Id{"Id"};
    Field<int> WightLocgicLimit{"WightLocgicLimit"};  // below this player level the rules of the early game count
    Field<int> Unlock{"Unlock"};                      // from this level on items with something in common pay less
    Field<int> PriceReduce{"PriceReduce"};            // what the same line takes off, down to MinSameLine percent
    Field<int> PriceReduceSameBuild{"PriceReduceSameBuild"};  // the same producer, down to MinSameBuild percent
    Field<int> MinSameLine{"MinSameLine"};
    Field<int> MinSameBuild{"MinSameBuild"};
    Field<int> HighLevel{"HighLevel"};                      // an item of this level makes others of it less likely
    Field<int> Weight_reduce_ratio{"Weight_reduce_ratio"};  // percent of the weight that is left then
};

// Scripted orders, one after another.
struct OrderFix {
    Field<int> Id{"Id"};
    Field<Ints> Slots{"Slots"};
    Field<int> UnlockLevel{"UnlockLevel"};
    Field<Ints> Requirements{"Requirements"};  // items, one of each
    Field<int> HeadId{"HeadId"};               // 0: anybody
};

// An order that follows when an item is found for the first time.
struct OrderMergeLineFix {
    Field<int> Id{"Id"};
    Field<Ints> Slots{"Slots"};
    Field<int> UnlockParam{"UnlockParam"};  // that item
    Field<Ints> Requirements{"Requirements"};
    Field<int> HeadId{"HeadId"};
};

struct OrderRandom {
    Field<int> Id{"Id"};
    Field<int> Group{"Group"};
    Field<int> OrderType{"OrderType"};
    Field<int> UnlockLevel{"UnlockLevel"};
    Field<Ints> Filters{"Filters"};         // the first one that suits the player's level counts
    Field<int> RefreshTime{"RefreshTime"};  // seconds a slot stays free; negative: none
    Field<int> Point{"Point"};              // how many are wanted at once
};

// Player levels for which a filter counts, and how difficult each asked item may be. 0 or less is no bound for levels,
// negative none for difficulties.
struct OrderFilter {
    Field<int> Id{"Id"};
    Field<int> PlayerMin{"PlayerMin"};
    Field<int> PlayerMax{"PlayerMax"};
    Field<int> FirstMin{"FirstMin"};
    Field<int> FirstMax{"FirstMax"};
    Field<int> SecondMax{"SecondMax"};
    Field<int> ThirdMax{"ThirdMax"};
    Field<Ints> FilterMergeLine{"FilterMergeLine"};  // lines left out
};

// An item that can be ordered.
struct OrderItem {
    Field<int> Id{"Id"};
    Field<int> Difficulty{"Difficulty"};
    Field<int> UnlockLevel{"UnlockLevel"};
    Field<int> Price{"Price"};
    Field<int> DiamondPrice{"DiamondPrice"};
    Field<int> Weight{"Weight"};
    Field<int> WeightMultiple{"WeightMultiple"};
    Field<int> ProgressUnlock{"ProgressUnlock"};                      // 1: only once the player has found it
    Field<int> TiggerNumber{"TiggerNumber"};                          // so many spare ones make somebody collect them
    Field<int> RecommendedNumber{"RecommendedNumber"};                // how many are collected; 0: never
    Field<std::optional<Ints>> RecommendedSlots{"RecommendedSlots"};  // absent: any slot; empty: none
    Field<Ints> ForbiddenSlot{"ForbiddenSlot"};
    Field<Ints> Generators{"Generators"};           // one of these producers must be unlocked
    Field<Ints> DiscardBuilds{"DiscardBuilds"};     // and none of these
    Field<int> CompleteOrderId{"CompleteOrderId"};  // early on: only after that order
    Field<bool> IsRecyle{"IsRecyle"};               // only collected, never ordered
};

// Lines from which orders draw as well while the player has that item on the board.
struct OrderExtend {
    Field<int> Id{"Id"};
    Field<Ints> ExtendMergeLines{"ExtendMergeLines"};
};

// How likely orders of one, two and three items are from a player level on.
struct OrderWeight {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};
    Field<int> OneItemWeight{"OneItemWeight"};
    Field<int> TwoItemWeight{"TwoItemWeight"};
    Field<int> ThreeItemWeight{"ThreeItemWeight"};
};

// A customer.
struct OrderHead {
    Field<int> Id{"Id"};
    Field<std::string> SkeletonName{"SkeletonName"};
    Field<int> Type{"Type"};  // 0: ordinary orders, else those of an event
};

class OrderConfigManager : public FeatureConfig<OrderConfigManager> {
public:
    static constexpr const char* path = "configs/order/orderconfig";
    Table<OrderCommon> OrderCommonList{"ordercommon"};
    Table<OrderFix> OrderFixList{"orderfix"};
    Table<OrderMergeLineFix> OrderMergeLineFixList{"ordermergelinefix"};
    Table<OrderRandom> OrderRandomList{"orderrandom"};
    Table<OrderFilter> OrderFilterList{"orderfilter"};
    Table<OrderItem> OrderItemList{"orderitem"};
    Table<OrderExtend> OrderExtendList{"orderextend"};
    Table<OrderWeight> OrderWeightList{"orderweight"};
    Table<OrderHead> OrderHeadList{"orderhead"};  // customers of the game's first years; nobody meets them any more
    Table<OrderHead> OrderHead2List{"orderhead2"};

    const OrderCommon* GetOrderCommonConfig() const { return OrderCommonList.First(); }
    // The rows that count for everybody.
    std::vector<const OrderRandom*> OrderRandomConfigs() const;

    // Null, or 0, when the item is never ordered.
    const OrderItem* GetOrderItemConfig(int itemId) const { return OrderItemList.Find(itemId); }
    bool IsOrderItem(int itemId) const { return GetOrderItemConfig(itemId) != nullptr; }
    int GetOrderItemPrice(int itemId) const;
    int GetOrderItemDifficulty(int itemId) const;
    int GetOrderItemGemPrice(int itemId) const;

    const Table<OrderHead>& OrderHeadConfigs() const { return OrderHead2List; }
    const OrderHead* GetOrderHeadConfig(int headId) const { return OrderHead2List.Find(headId); }
    std::string GetHeadSkeletonName(int headId) const;  // "" when there is none
    std::vector<const OrderHead*> GetHeadConfigByType(int type) const;
    // A customer of that type, if possible none of those who wait already; 0 when the type has none at all.
    int RandomHeadId(int type, const Ints& waiting = {}) const;
};

}
