#include "platform/widgets/Control.h"

#include "platform/scene/CanvasGroup.h"

namespace Platform {

bool Control::CanBeUsed() const {
    return interactable && IsActiveAndEnabled() && CanvasGroup::AllowsUse(GetNode());
}

}
