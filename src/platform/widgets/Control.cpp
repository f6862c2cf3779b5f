/*
 * Decides whether a control may be used and holds the lists that announce presses.
 */
#include "platform/widgets/Control.h"

#include "platform/core/Clock.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/widgets/ControlPressed.h"

namespace Platform {

CallbackList<Node&>& ControlPressed() {
    static CallbackList<Node&> pressed;
    return pressed;
}

CallbackList<>& ControlAnswered() {
    static CallbackList<> answered;
    return answered;
}

// A later call replaces the earlier end, so a shorter rest can also cut a longer one short.
void Control::Rest(double seconds) {
    restsUntil = Clock::RealTime() + seconds;
}

bool Control::CanBeUsed() const {
    return interactable && Clock::RealTime() >= restsUntil && IsActiveAndEnabled() && CanvasGroup::AllowsUse(GetNode());
}

}
