#pragma once
namespace Game {

// The features of the game, in their order: each adds its windows, pop-ups, resources and whatever else it brings.
void AddFeatures();

}
