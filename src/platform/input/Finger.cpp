#include "platform/input/Finger.h"

#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Platform {

namespace {

constexpr float DragBegins = 8;  // layout units

void Tell(const Ref<Node>& node, PointerEventKind kind, PointerEvent& event) {
    if (node) SendTo(*node, kind, event);
}

}

bool Finger::IsInterrupted() const {
    return pressing && locksAtPress != InputLock::Taken();
}

void Finger::Press(Vec2 at) {
    LookBelow(at);
    HoverOver(event.hit.Get());
    event.delta = {};
    event.pressPosition = at;
    event.pressed = event.hit;
    // Settled before anybody hears of it: a listener may hide or destroy what was pressed.
    Node* below = event.hit.Get();
    upTaker = FindTaker(below, PointerEventKind::Up);
    clickTaker = FindTaker(below, PointerEventKind::Click);
    dragTaker = FindTaker(below, PointerEventKind::BeginDrag);
    pressing = true;
    locksAtPress = InputLock::Taken();
    Tell(dragTaker, PointerEventKind::PressBelow, event);
    if (below) SendUpwards(*below, PointerEventKind::Down, event);
}

void Finger::Move(Vec2 to) {
    event.delta = to - event.position;
    LookBelow(to);
    HoverOver(event.hit.Get());
    if (!pressing || !dragTaker) return;
    if (!event.dragging) {
        Vec2 way = to - event.pressPosition;
        float start = DragBegins * Screen::PixelsPerUnit();
        if (way.Length() < start) return;
        // The press now belongs to whoever takes the drag.
        if (upTaker != dragTaker) Tell(std::exchange(upTaker, {}), PointerEventKind::Up, event);
        clickTaker = {};
        event.dragging = true;
        // It begins where that distance was reached, so what is dragged neither jumps nor loses the rest of a quick
        // move.
        event.position = event.pressPosition + way.Normalized() * start;
        Tell(dragTaker, PointerEventKind::BeginDrag, event);
        event.position = to;
        if (IsInterrupted()) return;
    }
    Tell(dragTaker, PointerEventKind::Drag, event);
}

void Finger::Release() {
    LookBelow(event.position);
    Node* below = FindTaker(event.hit.Get(), PointerEventKind::Click);
    LetGo(clickTaker == below ? below : nullptr);
}

void Finger::BreakOff() {
    LetGo(nullptr);
}

void Finger::LetGo(Node* clicked) {
    Ref<Node> click = clicked, drag = event.dragging ? dragTaker : nullptr;
    pressing = false;
    Tell(std::exchange(upTaker, {}), PointerEventKind::Up, event);
    if (!Input::IsLocked()) Tell(click, PointerEventKind::Click, event);
    Tell(drag, PointerEventKind::EndDrag, event);
    HoverOver(nullptr);
    event.dragging = false;
    event.pressed = {};
    clickTaker = dragTaker = {};
}

void Finger::LookBelow(Vec2 at) {
    event.position = at;
    Hit hit = HitTop(at);
    event.hit = hit.node;
    event.hitPoint = hit.point;
}

void Finger::HoverOver(Node* node) {
    Ref<Node> next = FindTaker(node, PointerEventKind::Enter);
    if (next == hovered) return;
    Tell(std::exchange(hovered, next), PointerEventKind::Exit, event);
    Tell(hovered, PointerEventKind::Enter, event);
}

}
