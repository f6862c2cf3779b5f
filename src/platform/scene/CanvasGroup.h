#pragma once
// Dims, freezes or makes untouchable everything below its node at once. Groups inside groups add up.
#include "platform/scene/Component.h"

namespace Platform {

class CanvasGroup : public Component {
public:
    static constexpr auto componentKind = ComponentType::Group;
    float Alpha() const { return alpha; }
    void SetAlpha(float value);  // clamped to 0..1
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value) { interactable = value; }
    // Switched off, touches pass through everything below.
    bool CatchesTouches() const { return catchesTouches; }
    void SetCatchesTouches(bool value);

    // Whether widgets at this node may be used, as far as the groups around it are asked.
    static bool AllowsUse(const Node& node);

private:
    float alpha = 1;
    bool interactable = true, catchesTouches = true;
};

}
