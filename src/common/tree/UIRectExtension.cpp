/*
 * Places nodes by their anchors, positions and scale, and measures rectangles in world units.
 * AnchorOf turns an AnchorType into a point of the parent, with (0, 0) at the lower left and (1,
 * 1) at the upper right. The placing functions use that point as the anchor itself or, less the
 * centre, as the direction of an edge.
 */
#include "common/tree/UIRectExtension.h"

#include <iterator>

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

namespace {

constexpr Vec2 Centre{0.5f, 0.5f};

bool IsKnown(AnchorType type) {
    return type >= AnchorType::BOTTOM && type <= AnchorType::TOP;
}

Vec2 AnchorOf(AnchorType type) {
    // The points stand in the order of AnchorType, whose values run from 1 to 9 without gaps; a
    // new type needs its point here and a wider IsKnown.
    constexpr Vec2 points[] = {{0.5f, 0}, {1, 1}, {0, 0.5f}, {0, 1}, Centre, {1, 0}, {1, 0.5f}, {0, 0}, {0.5f, 1}};
    return IsKnown(type) ? points[static_cast<int>(type) - 1] : Centre;
}

}

void UIRectExtension::SetUIRectAnchor(Node& rect, AnchorType type) {
    if (IsKnown(type)) rect.SetAnchors(AnchorOf(type), AnchorOf(type));
}

void UIRectExtension::MoveOrigin(Node& rect) {
    rect.SetAnchors(Centre, Centre);
    rect.SetPivot(Centre);
    rect.SetLocalPosition({});
    rect.SetLocalScale(1);
}

void UIRectExtension::SetFullRect(Node& rect) {
    rect.SetPlacement({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .sizeDelta = {}});
    SetLocalPositionZ(rect, 0);
    rect.SetLocalScale(1);
}

void UIRectExtension::SetLocalPositionZ(Node& node, float z) {
    node.SetLocalPosition({node.LocalPosition().XY(), z});
}

void UIRectExtension::CopyPositionFrom(Node& to, const Node& from) {
    to.SetPlacement(from.Placement());
    SetLocalPositionZ(to, from.LocalPosition().z);
}

void UIRectExtension::SetMargin(Node& rect, AnchorType type, Vec2 margin) {
    if (!rect.Parent()) return;
    // In a parent 1000 wide, a rectangle 200 wide with margin 10 has a reach of 390. LEFT puts its
    // centre at -390 and so its left edge at -490, 10 inside the parent's.
    Vec2 side = (AnchorOf(type) - Centre) * 2, reach = (rect.Parent()->Size() - rect.Size()) / 2 - margin;
    rect.SetLocalPosition({side.x * reach.x, side.y * reach.y});
}

void UIRectExtension::SetAnchorWithMarginAndSize(Node& rect, AnchorType type, Vec2 margin, Vec2 size) {
    // Only the sign matters here, and 0 marks an axis on which the type is centred.
    Vec2 side = AnchorOf(type) - Centre;
    if (side.x != 0) rect.SetInset(side.x < 0 ? Node::Edge::Left : Node::Edge::Right, margin.x, size.x);
    if (side.y != 0) rect.SetInset(side.y < 0 ? Node::Edge::Bottom : Node::Edge::Top, margin.y, size.y);
}

void UIRectExtension::SetAnchorWithMargin(Node& rect, AnchorType type, Vec2 margin) {
    SetAnchorWithMarginAndSize(rect, type, margin, rect.Size());
}

Rect XUtility::GetWorldRect(const Node& rect) {
    Vec3 pivot = rect.Position(), scale = rect.WorldScale();
    // This is relative to the pivot: with the pivot at 300 and scale 2, -50 to 50 becomes 200 to
    // 400.
    Rect own = rect.LocalRect();
    return {pivot.x + scale.x * own.x, pivot.y + scale.y * own.y, scale.x * own.width, scale.y * own.height};
}

Rect XUtility::GetCameraWorldRect(const Camera* camera) {
    Vec3 low = ViewportToWorld({0, 0}, camera), high = ViewportToWorld({1, 1}, camera);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// The comparison is strict, so with threshold 0 even equal points are not near.
bool XUtility::Near(Vec3 a, Vec3 b, float threshold) {
    return std::abs(a.x - b.x) < threshold && std::abs(a.y - b.y) < threshold && std::abs(a.z - b.z) < threshold;
}

}
