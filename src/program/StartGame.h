#pragma once
namespace Game {

// Puts the game into the tree: from the next frame on it runs.
void StartGame();

}
