#pragma once
// Pointer events. Each event bubbles from the node that was hit to the first node with a receiver for it; all receivers
// on that node get it.
//
// On release the order is up, click, end drag. A drag starts after about 16 layout units of movement; a thumb that
// slips by less is let go where it came down. A click needs down and up on the same node with no drag in between. If
// another node takes the drag (a list behind a button), the pressed node gets its up event at that moment.
#include <cstdint>
#include <vector>

#include "platform/core/Math.h"
#include "platform/core/Object.h"

namespace Platform {

class Node;

// Safe to store: it refers to nodes through Refs.
struct PointerEvent {
    int pointer = 0;  // 0: first finger or mouse
    Vec2 position;    // screen pixels from the lower left corner
    Vec2 delta;       // since the last event that moved
    Vec2 pressPosition;
    Ref<Node> pressed;  // the node hit by the press
    Ref<Node> hit;      // the node below the pointer now
    Vec3 hitPoint;      // there, in world space
    Vec2 wheel;         // notches to the right and up
    // Has gone farther than a thumb that taps, also where nobody takes the drag. OnPressBelow may set it: then the
    // press is a drag from its start.
    bool dragging = false;
};

// Components that want events derive from the receivers they need, next to Component.
struct PointerDownReceiver {
    virtual void OnPointerDown(PointerEvent& event) = 0;
    virtual ~PointerDownReceiver() = default;
};
struct PointerUpReceiver {
    virtual void OnPointerUp(PointerEvent& event) = 0;
    virtual ~PointerUpReceiver() = default;
};
struct ClickReceiver {
    virtual void OnClick(PointerEvent& event) = 0;
    virtual ~ClickReceiver() = default;
};
struct DragReceiver {
    virtual bool TakesDrag() const { return true; }        // false lets the drag bubble further
    virtual void OnPressBelow(PointerEvent& /*event*/) {}  // a press that may become a drag of this receiver
    virtual void OnBeginDrag(PointerEvent& event) = 0;
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent& event) = 0;
    virtual ~DragReceiver() = default;
};
struct HoverReceiver {
    virtual void OnPointerEnter(PointerEvent& event) = 0;
    virtual void OnPointerExit(PointerEvent& event) = 0;  // also when the finger is lifted
    virtual ~HoverReceiver() = default;
};
struct WheelReceiver {
    virtual void OnWheel(PointerEvent& event) = 0;
    virtual ~WheelReceiver() = default;
};

// Restricts where the drawables of its node are hit, for example a hole in a mask or a round button.
struct TouchFilter {
    virtual bool Catches(Vec2 screenPoint) const = 0;
    virtual ~TouchFilter() = default;
};

enum class PointerEventKind : uint8_t { Down, Up, Click, PressBelow, BeginDrag, Drag, EndDrag, Enter, Exit, Wheel };
// Forwards an event manually. SendTo targets one node; SendUpwards bubbles and returns the node that took it.
bool SendTo(Node& node, PointerEventKind kind, PointerEvent& event);
Node* SendUpwards(Node& node, PointerEventKind kind, PointerEvent& event);
Node* FindReceiver(Node* from, PointerEventKind kind);  // the node that would take it, or null

struct Hit {
    Node* node = nullptr;
    Vec3 point;            // world
    bool inWorld = false;  // not a widget
};
// Returns everything under a point, topmost first. World objects are hit only if no widget is.
std::vector<Hit> HitAll(Vec2 screenPoint);
Hit HitTop(Vec2 screenPoint);

}
