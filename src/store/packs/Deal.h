#pragma once
#include <cstdint>
#include <string>

#include "game/economy/ResData.h"

namespace Game {

// A pack as a window shows it. That window keeps its deal and sells it, and the player gets exactly that, whatever is
// on sale by then. Two packs with one shop row are two deals.
struct Deal {
    int shopId = 0;
    int pack = 0;            // its row in the seller's sheet
    ResList goods = {};      // what the payment brings
    ResList gifts = {};      // what the player may take for nothing afterwards
    std::string round = {};  // the run or the day of the sale; empty stands for the one in which the player goes to pay
    bool isOwn = true;       // false if another player went to pay for it
    int64_t orderedAt = 0;   // when they went to pay, in server milliseconds; 0 if this device does not know

    bool operator==(const Deal&) const = default;
};

}
