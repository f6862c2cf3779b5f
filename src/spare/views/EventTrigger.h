#pragma once
#include <map>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Node.h"

namespace Game {

// Passes the pointer events of a node to callbacks, for a view that needs no component class of its own. It takes every
// press and click on its node, but a drag only if somebody listens for drags, so a list behind it still scrolls.
//
//   CommonUtils::AddEventTrigger(card, PointerEventKind::Down, {this, &Album::OnPress});
class EventTrigger : public Component,
                     public PointerDownReceiver,
                     public PointerUpReceiver,
                     public ClickReceiver,
                     public DragReceiver,
                     public HoverReceiver {
public:
    using enum PointerEventKind;

    void Add(PointerEventKind kind, Callback<PointerEvent&> action) { entries[kind].Add(std::move(action)); }

    bool TakesDrag() const override {
        return entries.contains(BeginDrag) || entries.contains(Drag) || entries.contains(EndDrag);
    }
    void OnPointerDown(PointerEvent& event) override { Raise(Down, event); }
    void OnPointerUp(PointerEvent& event) override { Raise(Up, event); }
    void OnClick(PointerEvent& event) override { Raise(Click, event); }
    void OnPressBelow(PointerEvent& event) override { Raise(PressBelow, event); }
    void OnBeginDrag(PointerEvent& event) override { Raise(BeginDrag, event); }
    void OnDrag(PointerEvent& event) override { Raise(Drag, event); }
    void OnEndDrag(PointerEvent& event) override { Raise(EndDrag, event); }
    void OnPointerEnter(PointerEvent& event) override { Raise(Enter, event); }
    void OnPointerExit(PointerEvent& event) override { Raise(Exit, event); }

private:
    void Raise(PointerEventKind kind, PointerEvent& event) {
        if (auto found = entries.find(kind); found != entries.end()) found->second.Raise(event);
    }

    std::map<PointerEventKind, CallbackList<PointerEvent&>> entries;
};

namespace CommonUtils {
inline void AddEventTrigger(Node& node, PointerEventKind triggerType, Callback<PointerEvent&> action) {
    node.Require<EventTrigger>()->Add(triggerType, std::move(action));
}
}

}
