#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Platform {
class DrawList;
}

namespace Game {

// Draws the lane in the evening over a whole desktop window. It shows beside the game where the window is wider than a
// tablet.
void DrawLaneMargins(DrawList& list, Vec2 size);

}
