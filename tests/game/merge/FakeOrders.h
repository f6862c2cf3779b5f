#pragma once
#include "game/merge/model/BoardHooks.h"

// Stands in for the order model while it lives.
struct FakeOrders : Game::BoardOrders {
    FakeOrders() { Use(); }
    bool IsItemWanted(int itemId) const override { return needed.Has(itemId); }
    Platform::OrderedMap<int, int> NeededItems() const override { return needed; }

    Platform::OrderedMap<int, int> needed;
};
