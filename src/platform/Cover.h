#pragma once
// What the screens of outside services do to the game beneath them.

namespace Platform {

// A full screen pauses the game, as it does on a phone. The game resumes when it is neither covered nor in the
// background.
void CoverGame(bool covered);
bool IsInBackground();
bool IsPaused();  // either of the two: the next frame may come in hours

// The game's input locks do not hold while such a screen is open. Every opening must be matched by a closing.
void CountOutsideScreen(bool isOpening);
bool IsOutsideScreenOpen();

}
