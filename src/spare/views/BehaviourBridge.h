#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// Stands in a view for a component that only code can make. When the first bridge of a node is created, all of them are
// replaced while the node is hidden, so the new components are shown together.
class BehaviourBridge : public Component {
public:
    virtual Component* AddTargetComponent() { return nullptr; }

    void OnCreate() override {
        if (inited) return;
        Node& owner = GetNode();
        const bool wasActive = owner.IsActiveSelf();
        owner.SetActive(false);
        for (Component* component : std::vector(owner.Components()))
            if (auto* bridge = dynamic_cast<BehaviourBridge*>(component); bridge && !bridge->inited) bridge->Replace();
        owner.SetActive(wasActive);
    }

private:
    void Replace() {
        inited = true;
        if (Component* target = AddTargetComponent()) target->SetEnabled(IsEnabled());
        Remove();
    }

    bool inited = false;
};

}
