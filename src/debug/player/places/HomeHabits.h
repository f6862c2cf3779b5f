#pragma once
#include <string>

namespace Game {

class SimplePlayer;

// Leaves the board for home. Returns false while that is not possible.
bool GoHome(SimplePlayer& player, std::string what);

}
