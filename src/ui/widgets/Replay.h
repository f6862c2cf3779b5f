#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

// Hides and shows a node, so that its effect or its animation begins anew.
void Replay(Node& node);

}
