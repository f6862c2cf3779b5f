#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"

namespace Game {

// Keeps a button from being pressed twice by a nervous finger: after each click it rests for a second of real time.
// Windows put one on every button; it hears the click after the window's own listeners.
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
        if (!isUse || !button) return;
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
// Windows may say so before they have their shields.
inline void SetShieldButTime(Node* button, float time) {
    if (button) button->Require<ShieldButtonOnClick>()->shieldButTime = time;
}
// For buttons that are meant to be tapped quickly.
inline void SetShieldButUnEnable(Node* button) {
    if (button) button->Require<ShieldButtonOnClick>()->isUse = false;
}
}

}
