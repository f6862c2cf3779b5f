#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"

namespace Game {

// Prevents double taps: lets its button rest for a second of real time after each click. Windows attach one to every
// button, and it runs after the window's own listeners.
class ShieldButtonOnClick : public Component {
public:
    float shieldButTime = 1;
    bool isUse = true;

    void OnStart() override {
        button = GetNode().Get<Button>();
        if (button) button->afterClick.Add({this, &ShieldButtonOnClick::Shield});
    }

private:
    void Shield() {
        if (isUse && button) button->Rest(shieldButTime);
    }
    Ref<Button> button;
};

namespace CommonUtils {
// Sets how long the button rests. A window may call this before the shields are attached.
inline void SetShieldButTime(Node* button, float time) {
    if (button) button->Require<ShieldButtonOnClick>()->shieldButTime = time;
}
// Switches the shield off, for buttons that are meant to be tapped quickly.
inline void SetShieldButUnEnable(Node* button) {
    if (button) button->Require<ShieldButtonOnClick>()->isUse = false;
}
}

}
