#pragma once
// Sets the alpha, interactivity and hit testing of a whole subtree. Nested groups combine.
#include "platform/scene/Component.h"

namespace Platform {

class CanvasGroup : public Component {
public:
    static constexpr auto componentKind = ComponentType::Group;
    float Alpha() const { return alpha; }
    void SetAlpha(float value);  // clamped to 0..1
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value) { interactable = value; }
    // When this is off, touches pass through the whole subtree.
    bool CatchesTouches() const { return catchesTouches; }
    void SetCatchesTouches(bool value);

    // Returns false if any group on this node or its ancestors is not interactable.
    static bool AllowsUse(const Node& node);

private:
    float alpha = 1;
    bool interactable = true, catchesTouches = true;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::CanvasGroup>();
