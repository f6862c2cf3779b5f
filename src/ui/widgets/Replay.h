#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

// Hides and shows a node, so that its effect or its animation begins anew. An effect hides its node when it is over.
void Replay(Node& node);

}
