#pragma once
// What the sources of FlyObjectManager share.
#include "common/pool/ObjectPoolName.h"
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
}

namespace Game::FlightTools {

using ObjectPoolName::CommonBgEffect;
using ObjectPoolName::CommonHintStars;
using ObjectPoolName::CommonNum;
using ObjectPoolName::CommonTrail;
using ObjectPoolName::MergeItem;
using ObjectPoolName::ResourceItem;

Vec3 MiddleOf(const Node* node);  // returns zero for null
// Returns a shown copy of the same size, whose position is that of its middle.
Node& CopyForFlight(const Node& original, Node& parent);
bool IsCard(int id);  // a card package or a wild card

}
