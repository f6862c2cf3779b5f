#pragma once
// Directions, headings and placements in space. y is up and z is forward.
#include <limits>
#include <optional>

#include "common/motion/Quaternion.h"
#include "platform/core/Object.h"
#include "platform/time/Routine.h"

namespace Framework::Constants {
inline constexpr float DOUBLE_EPSILON = std::numeric_limits<float>::denorm_min();  // a squared length up to it is zero
}

namespace Game::TransformUtil {

// Return the rotation that looks along `dir`, or none for a vector without length. The first ignores the height.
std::optional<Quaternion> ToRotationH(Vec3 dir);
std::optional<Quaternion> ToRotation(Vec3 dir, Vec3 up);
float GetAngleH(Quaternion rotation);  // the signed degrees of a turn about the vertical axis

Quaternion GetRotation(const Node& node);  // in the world
void SetRotation(Node& node, Quaternion inWorld);
// These turn a node in the world. A direction without length changes nothing.
void SetRotation(Node& node, Vec3 dir, Vec3 up);
void SetRotationH(Node& node, Vec3 dir);
void SetAngleH(Node& node, float degrees);
// The node's own axes, in the world.
Vec3 GetRight(const Node& node);
Vec3 GetUp(const Node& node);
Vec3 GetForward(const Node& node);

void CopyTransform(const Node& src, Node& dst);  // the parent too
// Moves a node evenly from one node to another, even while those move.
Routine Easing(Ref<Node> moved, Ref<Node> startPos, Ref<Node> endPos, float duration);

}
