/*
 * Stores a subtree's alpha and touch settings, and tells whether a node may be used by asking the
 * groups on it and above it.
 */
#include "platform/scene/CanvasGroup.h"

#include <algorithm>

#include "platform/scene/Node.h"

namespace Platform {

void CanvasGroup::SetAlpha(float value) {
    // Clamping comes before the comparison, so 1.5 on a group at 1 counts as no change.
    value = std::clamp(value, 0.f, 1.f);
    if (alpha == value) return;
    alpha = value;
    GetNode().MarkDirty();
}

void CanvasGroup::SetCatchesTouches(bool value) {
    if (catchesTouches == value) return;
    catchesTouches = value;
    GetNode().MarkDirty();
}

bool CanvasGroup::AllowsUse(const Node& node) {
    for (const Node* n = &node; n; n = n->Parent())
        if (auto* group = n->GetEnabled<CanvasGroup>(); group && !group->interactable) return false;
    return true;
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::CanvasGroup>();
