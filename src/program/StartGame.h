#pragma once
namespace Game {

// Puts the game into the tree: from the next frame on it runs.
void StartGame();
// All quit steps and last writes, then the end of everything.
void EndGame();

}
