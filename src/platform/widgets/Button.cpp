/*
 * Animates a press and passes a click on to the listeners. OnPointerDown puts a motion on the
 * node, OnPointerUp reverses it, and the motion removes itself when it has finished. A click
 * raises ControlPressed, clicked, afterClick and ControlAnswered in that order.
 */
#include "platform/widgets/Button.h"

#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "platform/scene/Squeeze.h"
#include "platform/widgets/ClickAnswer.h"
#include "platform/widgets/ControlPressed.h"

namespace Platform {

// Animates the press and the release. It exists only until the button is at rest again.
class Button::PressMotion : public Squeeze {
public:
    PressMotion() = default;
    PressMotion(const PressMotion&) : isPressed(false), progress(1) {}  // a copy of a pressed button rests

    void Press(bool on) {
        if (isPressed == on) return;
        isPressed = on;
        progress = 0;
        // Starting from the current scale avoids a jump when the release comes before the press
        // has finished.
        from = Scale();
    }
    void OnFrame() override {
        constexpr float goesDown = 0.06f, comesBack = 0.12f, pressed = 0.94f, overshoot = 1.04f, dark = 0.867f;
        progress += static_cast<float>(Clock::UnscaledFrameTime()) / (isPressed ? goesDown : comesBack);
        if (isPressed)
            Set(Lerp(from, pressed, progress), dark);
        else if (progress < 1)
            Set(progress < 0.5f ? Lerp(from, overshoot, progress * 2) : Lerp(overshoot, 1, progress * 2 - 1), 1);
        else
            Remove();
    }
    void OnHide() override { Remove(); }

private:
    // A new motion is already pressed, so the first Press(true) returns early and the values here
    // start the animation.
    bool isPressed = true;
    float progress = 0, from = 1;
};

void Button::OnPointerDown(PointerEvent&) {
    if (showsPress && CanBeUsed()) GetNode().Require<PressMotion>()->Press(true);
}

void Button::OnPointerUp(PointerEvent&) {
    if (auto* motion = GetNode().Get<PressMotion>()) motion->Press(false);
}

void Button::OnClick(PointerEvent&) {
    if (!CanBeUsed()) return;
    // A listener may destroy the button, so its own lists are touched only while it exists.
    // ControlAnswered follows in either case.
    const Ref<Button> self = this;
    const ClickAnswer answer;
    ControlPressed().Raise(GetNode());
    if (self) clicked.Raise();
    if (self) afterClick.Raise();
    ControlAnswered().Raise();
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::Button>();
