#include "ui/windows/FirstPresses.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

Routine WaitForCalm(const UIWindow* window, CanvasGroup* buttons) {
    constexpr double atLeast = 0.5, atMost = 1.5, betweenQuickTaps = 0.25;  // seconds
    const double opened = Clock::RealTime();
    buttons->SetInteractable(false);
    for (double end = opened + atLeast;; co_await NextFrame()) {
        // On a slow phone the next tap may come in the very frame that would end the calm.
        if (Input::IsTouched()) end = std::clamp(Clock::RealTime() + betweenQuickTaps, end, opened + atMost);
        if (Clock::RealTime() >= end) break;
    }
    if (!window->IsClosing()) buttons->SetInteractable(true);
}

}

void IgnoreFirstPresses(UIWindow& window) {
    auto* buttons = window.GetNode().Require<CanvasGroup>();
    StopAll(buttons);                               // It may have begun to rest for the question before.
    Start(buttons, WaitForCalm(&window, buttons));  // The window may stop its own routines.
}

}
