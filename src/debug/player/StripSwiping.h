#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

class SimplePlayer;

// Swipes the order strip until a button in it can be pressed. Returns whether it can.
bool BringIntoView(SimplePlayer& player, const Node& button);

}
