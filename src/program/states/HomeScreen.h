#pragma once
#include "framework/Game.h"
#include "platform/time/Task.h"

namespace Game {

// The moves of the home window and its sliding groups, as the scene states combine them.
namespace HomeScreen {

void Show();  // without animation; opens the window if necessary
void Hide();
void Forget();  // its window has closed or is about to
bool Exists();

void UpdateBubbles();
void HideBubbles();
void UpdateSideBars();
void PressPlay();
bool GoBack();  // out of a room; returns false if the player is at home

void SlideOutForBoard();
void ShowResourceBar();
void PrepareReturn();  // puts the window in place with all its groups out of sight
Task<> SlideIn();

}

// Returns whether the player lives in the world, as opposed to the rooms.
bool IsWorldMode();

}
