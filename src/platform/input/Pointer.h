#pragma once
// What a finger or the mouse does, told to nodes. Each event goes from the node that was hit upwards to the first
// component that takes it.
//
// Order at release: up, click, end drag. A drag begins after about 8 layout units of movement, never with the press.
// A click needs down and up on the same node and no drag taken in between.
#include <cstdint>
#include <vector>

#include "platform/core/Math.h"
#include "platform/core/Object.h"

namespace Platform {

class Node;

struct PointerEvent {
    int pointer = 0;  // 0: first finger or mouse
    Vec2 position;    // screen pixels from the lower left corner
    Vec2 delta;
    Vec2 pressPosition;
    Ref<Node> pressed;  // the node hit by the press
    Ref<Node> hit;      // the node below the pointer now
    Vec3 hitPoint;      // there, in world space
    float wheel = 0;
    bool dragging = false;
};

// Components that want events derive from the receivers they need, next to Component.
struct PointerDownReceiver { virtual void OnPointerDown(PointerEvent& event) = 0; virtual ~PointerDownReceiver() = default; };
struct PointerUpReceiver { virtual void OnPointerUp(PointerEvent& event) = 0; virtual ~PointerUpReceiver() = default; };
struct ClickReceiver { virtual void OnClick(PointerEvent& event) = 0; virtual ~ClickReceiver() = default; };
struct DragReceiver {
    virtual void OnBeginDrag(PointerEvent& event) = 0;
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent& event) = 0;
    virtual ~DragReceiver() = default;
};
struct HoverReceiver {
    virtual void OnPointerEnter(PointerEvent& event) = 0;
    virtual void OnPointerExit(PointerEvent& event) = 0;
    virtual ~HoverReceiver() = default;
};
struct WheelReceiver { virtual void OnWheel(PointerEvent& event) = 0; virtual ~WheelReceiver() = default; };

// Narrows where a node catches touches: a hole in a sheet, a round button.
struct TouchFilter { virtual bool Catches(Vec2 screenPoint) const = 0; virtual ~TouchFilter() = default; };

enum class PointerEventKind : uint8_t { Down, Up, Click, BeginDrag, Drag, EndDrag, Enter, Exit, Wheel };
// Passes an event on by hand: to one node only, or from it upwards to the first that takes it.
bool SendTo(Node& node, PointerEventKind kind, PointerEvent& event);
Node* SendUpwards(Node& node, PointerEventKind kind, PointerEvent& event);

struct Hit {
    Node* node;
    Vec3 point;  // world
};
std::vector<Hit> HitAll(Vec2 screenPoint);  // topmost first: canvas order, then later siblings

}
