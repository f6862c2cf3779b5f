#pragma once
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// The store's prompt for a review inside the game. The plugin layer provides it.
class StoreReview : public Replaceable<StoreReview> {
public:
    virtual void Prepare() {}
    virtual void OpenReview() {}
};

}
