#include "platform/input/Finger.h"

#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Platform {

namespace {

constexpr float DragBegins = 16;  // layout units: a thumb that taps slips by 2 % of the screen's width

// Returns the outermost canvas around a widget below the screen's own. Null for the world.
const Node* WindowOf(const Node* node) {
    const Node* window = nullptr;
    for (const Node* screen = nullptr; node; node = node->Parent())
        if (node->Get<Canvas>()) window = std::exchange(screen, node);
    return window;
}

void Tell(const Ref<Node>& node, PointerEventKind kind, PointerEvent& event) {
    if (node) SendTo(*node, kind, event);
}

}

bool Finger::IsInterrupted() const {
    return pressing && locksAtPress != InputLock::Taken();
}

bool Finger::ComesTooLate(Vec2 at) {
    constexpr float reach = 32;            // layout units
    constexpr double longestSeries = 1.5;  // seconds
    const double now = Clock::RealTime();
    const bool goesOn = now - latestTap < Input::DoubleTap && now - releaseTime < longestSeries &&
                        (at - event.pressPosition).Length() < reach * Screen::PixelsPerUnit();
    if (goesOn) latestTap = now;
    return goesOn && !(pressedWindow == WindowOf(HitTop(at).node));
}

void Finger::Press(Vec2 at) {
    LookBelow(at);
    pressedWindow = WindowOf(event.hit.Get());
    HoverOver(event.hit.Get());
    event.delta = {};
    event.pressPosition = at;
    event.pressed = event.hit;
    // The targets are resolved before any event is sent, because a listener may hide or destroy the pressed node.
    Node* below = event.hit.Get();
    upTarget = FindReceiver(below, PointerEventKind::Up);
    clickTarget = FindReceiver(below, PointerEventKind::Click);
    dragTarget = FindReceiver(below, PointerEventKind::BeginDrag);
    pressing = true;
    locksAtPress = InputLock::Taken();
    Tell(dragTarget, PointerEventKind::PressBelow, event);
    if (event.dragging) {
        upTarget = clickTarget = {};
        Tell(dragTarget, PointerEventKind::BeginDrag, event);
    } else if (below) {
        SendUpwards(*below, PointerEventKind::Down, event);
    }
}

void Finger::Move(Vec2 to) {
    event.delta = to - event.position;
    LookBelow(to);
    HoverOver(event.hit.Get());
    if (!pressing) return;
    if (!event.dragging) {
        Vec2 way = to - event.pressPosition;
        float start = DragBegins * Screen::PixelsPerUnit();
        if (way.Length() < start) return;
        event.dragging = true;
        if (!dragTarget) return;
        // The press now belongs to the drag's receiver.
        if (upTarget != dragTarget) Tell(std::exchange(upTarget, {}), PointerEventKind::Up, event);
        clickTarget = {};
        // The drag starts where the threshold was crossed, so the dragged object neither jumps nor loses the rest of a
        // quick move.
        event.position = event.pressPosition + way.Normalized() * start;
        Tell(dragTarget, PointerEventKind::BeginDrag, event);
        event.position = to;
        if (IsInterrupted()) return;
    }
    Tell(dragTarget, PointerEventKind::Drag, event);
}

void Finger::Release() {
    // A thumb that slips, perhaps off the edge of a small button, has meant where it came down.
    LookBelow(event.dragging ? event.position : event.pressPosition);
    Node* below = FindReceiver(event.hit.Get(), PointerEventKind::Click);
    LetGo(clickTarget == below ? below : nullptr);
}

void Finger::Cancel() {
    LetGo(nullptr);
}

void Finger::LetGo(Node* clicked) {
    Ref<Node> click = clicked, drag = event.dragging ? dragTarget : nullptr;
    pressing = false;
    releaseTime = latestTap = Clock::RealTime();
    Tell(std::exchange(upTarget, {}), PointerEventKind::Up, event);
    if (!Input::IsLocked()) Tell(click, PointerEventKind::Click, event);
    Tell(drag, PointerEventKind::EndDrag, event);
    HoverOver(nullptr);
    event.dragging = false;
    event.pressed = {};
    clickTarget = dragTarget = {};
}

void Finger::LookBelow(Vec2 at) {
    event.position = at;
    Hit hit = HitTop(at);
    event.hit = hit.node;
    event.hitPoint = hit.point;
}

void Finger::HoverOver(Node* node) {
    Ref<Node> next = FindReceiver(node, PointerEventKind::Enter);
    if (next == hovered) return;
    Tell(std::exchange(hovered, next), PointerEventKind::Exit, event);
    Tell(hovered, PointerEventKind::Enter, event);
}

}
