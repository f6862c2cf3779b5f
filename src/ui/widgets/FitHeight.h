#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

// Makes a window as high as what its list holds, but no higher than `most`. A longer list scrolls.
void FitHeight(Node& window, const Node& list, float contentHeight, float most);

}
