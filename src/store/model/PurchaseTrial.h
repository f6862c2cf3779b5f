#pragma once
// How the purchase test buys a kind of product without knowing it. Every ProductKind needs one, or that test fails:
//
//   feature.Add(PurchaseTrial{.type = eProductType::Bundle, .offer = FirstRowOf(eProductType::Bundle, BundleGoods),
//                             .contents = {"configs/global/bundle", "bundleItemList", "bundleItemCountList"}});
#include <string_view>

#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "store/model/ProductKind.h"

namespace Game {

struct TrialSale {
    int shopId = 0;  // 0 if nothing is left to sell
    ResList goods;   // what the payment brings at once, as the sheets state it
    // What the player could take for nothing afterwards. It comes along if the payment is verified after the end.
    ResList freeGoods = {};
};

// Where a table lists what its packs hold. The test writes nine rewards into these columns.
struct ContentColumns {
    std::string_view path, ids, counts;
};

struct PurchaseTrial {
    eProductType type = eProductType::None;  // AddPacks and OfferSetup fill it in
    // Brings the player to where a pack is on sale, and returns that pack. It runs on the board at a high level, many
    // times in one game. An event has a fresh run by then; anything else must start its offer anew here.
    Query<TrialSale> offer;
    // Stays empty if a pack cannot hold a list of rewards. A kind without goods names what its extras pay out.
    ContentColumns contents = {};
    // Counts what a purchase brings besides its goods, such as a spin or a paid week. It must rise by one. Optional.
    Query<int> extras = {};
    // Returns what those extras have paid so far, such as claimed days. The test leaves it out of its books. Optional.
    Query<ResList> paidByExtras = {};
    std::string_view event = {};  // the key of the event that sells it; they fill it in too
    Query<ResList> waiting = {};  // returns goods that wait inside that event instead of on the main board; optional
    // Tells whether nothing but the event's own board can use an item. It must never come to the main board. Optional.
    Query<bool, int> isOnlyForBoards = {};
};

// The step `offer` for a kind that is always on sale: its first row in the shop table, with `goodsOf` that row.
Query<TrialSale> FirstRowOf(eProductType type, ResList (*goodsOf)(const Config::TableShop&));

}
