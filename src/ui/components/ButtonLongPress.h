#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Game {

// Raises `onPress` in every frame from a press on its node until the pointer is lifted or leaves.
class ButtonLongPress : public Component, public PointerDownReceiver, public PointerUpReceiver, public HoverReceiver {
public:
    CallbackList<> onPress;

    void OnPointerDown(PointerEvent&) override { isPressing = true; }
    void OnPointerUp(PointerEvent&) override { isPressing = false; }
    void OnPointerEnter(PointerEvent&) override {}
    void OnPointerExit(PointerEvent&) override { isPressing = false; }
    void OnHide() override { isPressing = false; }  // a hidden node would miss the release
    void OnFrame() override {
        if (isPressing) onPress.Raise();
    }

private:
    bool isPressing = false;
};

}
