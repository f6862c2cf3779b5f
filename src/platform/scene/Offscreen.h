#pragma once
#include "platform/core/Math.h"

namespace Platform {

class Camera;
class DrawList;

// Fills the list with what a camera sees, for a picture of that size in pixels. The interface camera sees the
// interface and every other camera sees the world.
void DrawOffscreen(const Camera& camera, Vec2 size, DrawList& list);

}
