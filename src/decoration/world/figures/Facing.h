#pragma once
#include <cmath>
#include <numbers>

#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// Turns a node so that its z axis points in that direction, with y up. No direction leaves it as it is.
inline void LookAlong(Node& node, Vec3 direction) {
    constexpr float Degrees = 180 / std::numbers::pi_v<float>;
    if (direction == Vec3()) return;
    float pitch = std::atan2(-direction.y, std::hypot(direction.x, direction.z));
    node.SetLocalAngles({pitch * Degrees, std::atan2(direction.x, direction.z) * Degrees, 0});
}

}
