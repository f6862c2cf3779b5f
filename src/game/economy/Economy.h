#pragma once
#include "framework/Feature.h"

namespace Game {

// Joins what the player owns, and the windows around it, to the rest of the game; once at start-up.
void AddEconomy(Feature& feature);

// Gives a new player what they begin with; once in the life of a save.
void RunOnce();

}
