#include "platform/core/Guard.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

// Calls `use` with the receiver method for that kind of event.
template <class Use>
auto WithStep(PointerEventKind kind, Use&& use) {
    switch (kind) {
        case PointerEventKind::Down: return use(&PointerDownReceiver::OnPointerDown);
        case PointerEventKind::Up: return use(&PointerUpReceiver::OnPointerUp);
        case PointerEventKind::Click: return use(&ClickReceiver::OnClick);
        case PointerEventKind::PressBelow: return use(&DragReceiver::OnPressBelow);
        case PointerEventKind::BeginDrag: return use(&DragReceiver::OnBeginDrag);
        case PointerEventKind::Drag: return use(&DragReceiver::OnDrag);
        case PointerEventKind::EndDrag: return use(&DragReceiver::OnEndDrag);
        case PointerEventKind::Enter: return use(&HoverReceiver::OnPointerEnter);
        case PointerEventKind::Exit: return use(&HoverReceiver::OnPointerExit);
        default: return use(&WheelReceiver::OnWheel);
    }
}

template <class Receiver>
Receiver* AsReceiver(Component* component) {
    return component->IsActiveAndEnabled() ? dynamic_cast<Receiver*>(component) : nullptr;
}

template <class Receiver>
bool IsWilling(const Receiver&) {
    return true;
}
bool IsWilling(const DragReceiver& receiver) {
    return receiver.TakesDrag();
}

template <class Receiver>
bool Tell(Node& node, PointerEvent& event, void (Receiver::*step)(PointerEvent&)) {
    // Listeners may change the node's components or destroy it at once, so they are gathered first.
    struct Listener {
        Ref<Component> component;
        Receiver* receiver;
    };
    std::vector<Listener> listeners;
    for (Component* component : node.Components())
        if (auto* receiver = AsReceiver<Receiver>(component)) listeners.push_back({component, receiver});
    for (const Listener& listener : listeners)
        if (listener.component) Guarded("a pointer event", [&] { (listener.receiver->*step)(event); });
    return !listeners.empty();
}

template <class Receiver>
bool Takes(const Node& node, void (Receiver::*)(PointerEvent&)) {
    for (Component* component : node.Components())
        if (auto* receiver = AsReceiver<Receiver>(component); receiver && IsWilling(*receiver)) return true;
    return false;
}

}

bool SendTo(Node& node, PointerEventKind kind, PointerEvent& event) {
    return WithStep(kind, [&](auto step) { return Tell(node, event, step); });
}

Node* FindReceiver(Node* from, PointerEventKind kind) {
    return WithStep(kind, [&](auto step) {
        while (from && !Takes(*from, step)) from = from->Parent();
        return from;
    });
}

Node* SendUpwards(Node& node, PointerEventKind kind, PointerEvent& event) {
    Ref<Node> taker = FindReceiver(&node, kind);
    if (taker) SendTo(*taker, kind, event);
    return taker.Get();
}

}
