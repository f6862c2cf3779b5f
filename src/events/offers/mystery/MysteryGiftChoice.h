#pragma once
// Chooses the mystery gift: a cheaper item from the line of something that an open order still lacks.
#include <vector>

#include "framework/Game.h"

namespace Sdk {
class StorageOrderItem;
}

namespace Game::MysteryGiftChoice {

// The gem prices, bounds included, between which a gift is preferred.
struct PriceBand {
    int lowest, highest;
};

// Draws a band of the player's segment and looks at the cards of the order strip. Both return 0 if there is no gift.
int Choose();
int Choose(const std::vector<const StorageOrderItem*>& orders, PriceBand band);

}
