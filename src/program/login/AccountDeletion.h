#pragma once
// Deletes the player's account. A lost answer would bring the old save back under a new account, so the deletion is
// noted before the server is asked, and asked for until the server has answered, also by the next run. Then the device
// forgets the player and the game quits.
namespace Game::AccountDeletion {

void Begin();
void Resume();  // for a deletion of an earlier run

}
