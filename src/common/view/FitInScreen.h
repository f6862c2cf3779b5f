#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
}

namespace Game::XUtility {

// Shrinks an element that is larger than the screen, and moves one that sticks out. Returns how far it moved, in world
// units like the margins.
Vec3 SetUIRectInScreen(Node* rect, float topDistance = 0, float bottomDistance = 0, float leftDistance = 0,
                       float rightDistance = 0);

}
