#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"

namespace Game {

// Prevents double taps: disables its button for a second of real time after each click. Windows attach one to every
// button, and it runs after the window's own listeners. A button that these have disabled stays so.
class ShieldButtonOnClick : public Component {
public:
    float shieldButTime = 1;
    bool isUse = true;

    void OnStart() override {
        button = GetNode().Get<Button>();
        if (button) button->clicked.Add({this, &ShieldButtonOnClick::Shield});
    }

private:
    void Shield() {
        if (!isUse || !button || !button->Interactable()) return;
        button->SetInteractable(false);
        After(
            this, shieldButTime,
            [this] {
                if (button) button->SetInteractable(true);
            },
            ClockKind::Real);
    }
    Ref<Button> button;
};

namespace CommonUtils {
// Sets how long the button stays disabled. A window may call this before the shields are attached.
inline void SetShieldButTime(Node* button, float time) {
    if (button) button->Require<ShieldButtonOnClick>()->shieldButTime = time;
}
// Switches the shield off, for buttons that are meant to be tapped quickly.
inline void SetShieldButUnEnable(Node* button) {
    if (button) button->Require<ShieldButtonOnClick>()->isUse = false;
}
}

}
