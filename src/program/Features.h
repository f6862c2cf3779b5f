#pragma once

namespace Game {

// Lets every feature of the game register what it has. Runs once, before anything else of the game.
void AddFeatures();

}
