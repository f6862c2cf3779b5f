/*
 * Nodes keep their rotation as angles relative to the parent, while the calculations here use
 * quaternions in the world. Reading multiplies the rotations up the chain of parents, and writing
 * takes the parent's share out again. The setters that take a direction or a heading all end in
 * the one that takes a quaternion.
 */
#include "spare/motion/TransformUtil.h"

#include <numbers>

#include "platform/core/Clock.h"
#include "platform/scene/Node.h"

namespace Game::TransformUtil {

namespace {

float Degrees(float radians) {
    return radians * 180 / std::numbers::pi_v<float>;
}

// Tiny vectors count as zero too: the square of 1e-30 is too small for a float.
bool HasLength(Vec3 v) {
    return v.x * v.x + v.y * v.y + v.z * v.z > Framework::Constants::DOUBLE_EPSILON;
}

// Negating the axis inverts only quaternions of unit length.
Quaternion Inverse(Quaternion q) {
    return {-q.x, -q.y, -q.z, q.w};
}

}

std::optional<Quaternion> ToRotationH(Vec3 dir) {
    return ToRotation({dir.x, 0, dir.z}, {0, 1, 0});
}

std::optional<Quaternion> ToRotation(Vec3 dir, Vec3 up) {
    if (!HasLength(dir) || !HasLength(up)) return std::nullopt;
    // Pitch and yaw alone aim z along `dir`: (1, 0, 0) gives a yaw of 90, and (0, 1, 0) a pitch of
    // -90.
    Vec3 angles{Degrees(std::atan2(-dir.y, std::hypot(dir.x, dir.z))), Degrees(std::atan2(dir.x, dir.z)), 0};
    // Seen from the aimed frame, `up` tells the missing roll. For `dir` (0, 0, 1) and `up` (1, 0,
    // 0) it is -90, which turns the y axis onto x.
    Vec3 upAsSeen = Inverse(Quaternion::Euler(angles)) * up;
    angles.z = Degrees(std::atan2(-upAsSeen.x, upAsSeen.y));
    return Quaternion::Euler(angles);
}

float GetAngleH(Quaternion rotation) {
    Vec3 axis = Vec3{rotation.x, rotation.y, rotation.z}.Normalized();
    // The axis gives the sign: a turn of -90 has an angle of 90 and an axis.y of -1. Rounding can
    // push w just past 1, where acos would yield NaN, hence the clamp.
    return Degrees(2 * std::acos(std::clamp(rotation.w, -1.f, 1.f))) * axis.y;
}

Quaternion GetRotation(const Node& node) {
    Quaternion own = Quaternion::Euler(node.LocalAngles());
    return node.Parent() ? GetRotation(*node.Parent()) * own : own;
}

void SetRotation(Node& node, Quaternion inWorld) {
    node.SetLocalAngles((node.Parent() ? Inverse(GetRotation(*node.Parent())) * inWorld : inWorld).Angles());
}

void SetRotation(Node& node, Vec3 dir, Vec3 up) {
    if (auto rotation = ToRotation(dir, up)) SetRotation(node, *rotation);
}

void SetRotationH(Node& node, Vec3 dir) {
    if (auto rotation = ToRotationH(dir)) SetRotation(node, *rotation);
}

void SetAngleH(Node& node, float degrees) {
    SetRotation(node, Quaternion::Euler({0, degrees, 0}));
}

Vec3 GetRight(const Node& node) {
    return GetRotation(node) * Vec3{1, 0, 0};
}

Vec3 GetUp(const Node& node) {
    return GetRotation(node) * Vec3{0, 1, 0};
}

Vec3 GetForward(const Node& node) {
    return GetRotation(node) * Vec3{0, 0, 1};
}

void CopyTransform(const Node& src, Node& dst) {
    // The parent comes first, as the local values below are relative to it.
    dst.SetParent(src.Parent());
    dst.SetLocalPosition(src.LocalPosition());
    dst.SetLocalAngles(src.LocalAngles());
    dst.SetLocalScale(src.LocalScale());
}

Routine Easing(Ref<Node> moved, Ref<Node> startPos, Ref<Node> endPos, float duration) {
    // Ends without a final step as soon as one of the three nodes is gone.
    for (float elapsed = 0; moved && startPos && endPos;) {
        elapsed += static_cast<float>(Clock::FrameTime());
        // Also catches a duration of zero, before the division below.
        if (elapsed >= duration) {
            moved->SetPosition(endPos->Position());
            co_return;
        }
        moved->SetPosition(Lerp(startPos->Position(), endPos->Position(), elapsed / duration));
        co_await NextFrame();
    }
}

}
