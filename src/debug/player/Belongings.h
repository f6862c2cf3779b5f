#pragma once
// The books of a player: everything owned, counted by id, items and resources alike. A change is the difference of two
// counts, without what stayed the same.
#include <map>
#include <string>
#include <vector>

#include "game/economy/ResData.h"

namespace Sdk {
class StorageOrderItem;
}

namespace Game {

using Amounts = std::map<int, int>;

// The main board with whatever is still closed on it, its bags, the reward queue, energy, coins, gems and experience.
Amounts CountBelongings();
bool HasBelongings();                          // false until a new player's board is laid out
Amounts CountSold(ResList goods);              // leaves out what waits in the bag for its use, too
Amounts CountRewards(const ResList& rewards);  // leaves out what the books do not hold, such as tokens

Amounts Sum(Amounts a, const Amounts& b, int times = 1);
std::string ToText(const Amounts& change);

// What something may do to the books.
struct Booking {
    Amounts change = {};                // in any case
    std::vector<Amounts> oneOf = {};    // and exactly one of these, if there are any
    std::vector<Amounts> perhaps = {};  // and each of these or not

    bool Explains(const Amounts& found) const;
};

// What may happen at any moment by itself: energy comes back, bubbles burst, hives give something, the level rises.
std::vector<Amounts> OfItself(int levelsAgo = 0);

// A registry row for what an event pays with each order.
struct OrderPay {
    ResList (*rewards)(const StorageOrderItem& order);
};

// The same for what an event draws with each order: one of these.
struct OrderLuck {
    std::vector<Amounts> (*draws)(const StorageOrderItem& order);
};

// A registry row for orders that an event makes more important than others.
struct UrgentOrder {
    bool (*isUrgent)(const StorageOrderItem& order);
};

// A registry row for an event's prize that may be paid at any moment, such as that of a race under way.
struct PossiblePrize {
    ResList (*rewards)();
};

}
