#pragma once

namespace Platform {

// A full screen of an outside service pauses the game, as it does on a phone. The game resumes when it is neither
// covered nor in the background.
void CoverGame(bool covered);
bool IsInBackground();

}
