#pragma once
#include <string_view>

#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// The newbie gift provides this. It gets its turn when the player declines energy.
class NewbieGiftOffer : public Replaceable<NewbieGiftOffer> {
public:
    virtual bool CanShowUI(std::string_view /*source*/) { return false; }  // opens the gift if it is due
};

}
