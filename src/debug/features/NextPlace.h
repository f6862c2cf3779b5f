#pragma once
#include <algorithm>

#include "decoration/world/model/DecoWorld.h"

namespace Game {

// The next place that the player can mend, or null. GetSuggestNode would lead through an open door first.
inline DecoNode* NextPlace(DecoWorld& world) {
    world.UpdateSuggestNode();
    auto place = std::ranges::find_if_not(DecoWorld::SuggestNode, &DecoNode::IsOwned);
    return place == DecoWorld::SuggestNode.end() ? nullptr : *place;
}

}
