#pragma once
#include "framework/Replaceable.h"

namespace Config {

// Tells whether the player decorates the lane, or rooms as in the game's first years. Some tables come in an edition
// for each, and ask anew at every lookup. The rooms provide the answer; without them every player has the lane.
class HomeEdition : public Framework::Replaceable<HomeEdition> {
public:
    virtual bool IsNewWorld() const { return true; }
};

inline bool isNewWorld() {
    return HomeEdition::Get().IsNewWorld();
}

}
