#pragma once
#include "framework/Feature.h"

namespace Game {

// Lets the player choose when this device and the server know two different states of the game; once at start-up.
void AddProgressChoice(Feature& feature);

}
