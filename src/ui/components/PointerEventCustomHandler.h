#pragma once
#include <utility>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Game {

// Passes the pointer events of its node on to a plain object. Each event has one callback, which a binding replaces.
class PointerEventCustomHandler : public Component,
                                  public ClickReceiver,
                                  public PointerDownReceiver,
                                  public PointerUpReceiver,
                                  public HoverReceiver,
                                  public WheelReceiver {
public:
    using Action = Callback<PointerEvent&>;

    void BindingPointerClick(Action action) { actions.click = std::move(action); }
    void BindingPointerDown(Action action) { actions.down = std::move(action); }
    void BindingPointerUp(Action action) { actions.up = std::move(action); }
    void BindingPointerEnter(Action action) { actions.enter = std::move(action); }
    void BindingPointerExit(Action action) { actions.exit = std::move(action); }
    void BindingPointerScroll(Action action) { actions.scroll = std::move(action); }
    void ResetBindingAction() { actions = {}; }

    void OnClick(PointerEvent& event) override { actions.click(event); }
    void OnPointerDown(PointerEvent& event) override { actions.down(event); }
    void OnPointerUp(PointerEvent& event) override { actions.up(event); }
    void OnPointerEnter(PointerEvent& event) override { actions.enter(event); }
    void OnPointerExit(PointerEvent& event) override { actions.exit(event); }
    void OnWheel(PointerEvent& event) override { actions.scroll(event); }
    void OnCopied(const CopyMap&) override { ResetBindingAction(); }

private:
    struct {
        Action click, down, up, enter, exit, scroll;
    } actions;
};

}
