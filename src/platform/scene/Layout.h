#pragma once
// Automatic layout. Groups arrange their children in the frame's layout step, and only where something changed. Call
// RebuildNow to read positions before that.
#include "platform/core/Math.h"

namespace Platform {

class Node;

enum class Axis : uint8_t { X, Y };
inline float& Along(Vec2& v, Axis axis) {
    return axis == Axis::X ? v.x : v.y;
}
inline float Along(const Vec2& v, Axis axis) {
    return axis == Axis::X ? v.x : v.y;
}

// The size a node asks for along one axis, in layout units. Spare space is shared in proportion to `flexible`.
struct LayoutSize {
    float min = 0, preferred = 0, flexible = 0;
};
// Returns the sizes of the node's LayoutElement, falling back to its layout group or its drawables.
LayoutSize GetLayoutSize(const Node& node, Axis axis);

// Makes a group smaller if its members ask for more room.
void ShrinkInto(Node& group, Vec2 room);

// Lays out the node and its descendants immediately, even while hidden.
void RebuildNow(Node& node);

// Marks the node for layout after its preferred size or its own size changed.
void LayoutChanged(Node& node);
void StepLayout();  // the layout step of the frame

}
