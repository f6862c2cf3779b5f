#pragma once
#include <string_view>

#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

class SimplePlayer;

// Swipes the order strip until a button in it can be pressed. Returns whether it can.
bool BringIntoView(SimplePlayer& player, const Node& button);
// Taps an event's icon in the strip. Returns false if it is not there.
bool OpenEntry(SimplePlayer& player, std::string_view key);

}
