#pragma once
// How much room a node asks for, and when groups place their children: in the layout step of the frame, where something
// changed. Who reads positions earlier calls RebuildNow.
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

// Along one axis, in layout units. What is left over is shared out by `flexible`.
struct RoomWish {
    float min = 0, preferred = 0, flexible = 0;
};
// What the node's layout element says; where that is silent, its group of children or its pictures and texts.
RoomWish GetRoomWish(const Node& node, Axis axis);

// Places everything at and below the node now, also while it is hidden.
void RebuildNow(Node& node);

// The node wishes for other room than before, or has other room to give.
void LayoutChanged(Node& node);
void StepLayout();  // the layout step of the frame

}
