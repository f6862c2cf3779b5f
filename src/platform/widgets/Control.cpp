#include "platform/widgets/Control.h"

#include "platform/scene/CanvasGroup.h"

namespace Platform {

void Control::SetInteractable(bool on) {
    if (on == interactable) return;
    interactable = on;
    OnInteractableChanged();
}

bool Control::CanBeUsed() const { return interactable && IsActiveAndEnabled() && CanvasGroup::AllowsUse(GetNode()); }

}
