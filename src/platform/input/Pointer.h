#pragma once
// What a finger or the mouse does, told to nodes. Each event goes from the node that was hit upwards to the first node
// with a component that takes it; all such components of that node hear it.
//
// Order at release: up, click, end drag. A drag begins after about 8 layout units of movement, never with the press.
// A click needs down and up on the same node and no drag taken in between. When another node than the pressed one takes
// the drag (a list under a button), the pressed one hears its up at that moment.
#include <cstdint>
#include <vector>

#include "platform/core/Math.h"
#include "platform/core/Object.h"

namespace Platform {

class Node;

// May be kept: it names nodes by references that read as none once they are gone.
struct PointerEvent {
    int pointer = 0;  // 0: first finger or mouse
    Vec2 position;    // screen pixels from the lower left corner
    Vec2 delta;       // since the last event that moved
    Vec2 pressPosition;
    Ref<Node> pressed;  // the node hit by the press
    Ref<Node> hit;      // the node below the pointer now
    Vec3 hitPoint;      // there, in world space
    float wheel = 0;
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
    virtual bool TakesDrag() const { return true; }        // no: the drag goes further upwards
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

// Narrows where the pictures of its node catch touches: a hole in a sheet, a round button.
struct TouchFilter {
    virtual bool Catches(Vec2 screenPoint) const = 0;
    virtual ~TouchFilter() = default;
};

enum class PointerEventKind : uint8_t { Down, Up, Click, PressBelow, BeginDrag, Drag, EndDrag, Enter, Exit, Wheel };
// Passes an event on by hand: to one node only, or from it upwards to the first that takes it, which is returned.
bool SendTo(Node& node, PointerEventKind kind, PointerEvent& event);
Node* SendUpwards(Node& node, PointerEventKind kind, PointerEvent& event);
Node* FindTaker(Node* from, PointerEventKind kind);  // who would take it; none when nobody

struct Hit {
    Node* node = nullptr;
    Vec3 point;            // world
    bool inWorld = false;  // not a widget
};
// What lies below a point, topmost first: canvas order, then later siblings. Things of the world only when no widget is
// hit.
std::vector<Hit> HitAll(Vec2 screenPoint);
Hit HitTop(Vec2 screenPoint);

}
