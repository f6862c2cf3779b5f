#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Game {

// Relays every click on its node to a callback, without the press effect of a button.
class CheckRayCast : public Component, public ClickReceiver {
public:
    Callback<> OnClickAction;
    void OnClick(PointerEvent&) override { OnClickAction(); }
};

}
