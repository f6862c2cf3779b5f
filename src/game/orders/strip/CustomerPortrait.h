#pragma once
// The pooled figures of the customers.
#include <string>

#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game::CustomerPortrait {

void CreatePool(const std::string& skeletonName);
Node* Spawn(int headId, Node& parent);  // returns null if the view is missing
void DeSpawn(int headId, Node* portrait);
void Rejoice(const Node& portrait);  // the customer hops and waves until the figure is spawned again

}
