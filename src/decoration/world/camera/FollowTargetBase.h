#pragma once
#include <optional>
#include <string_view>

#include "decoration/world/model/DecoNode.h"
#include "platform/scene/Component.h"

namespace Game {

// The base of widgets that stay over a point of the world, such as bubbles and signs. They live in the interface, below
// UIRoot::mWorldUIRoot, so they keep their size at every zoom.
class FollowTargetBase : public Component {
public:
    virtual void FollowTarget(Node* target, Vec3 diff = {});  // `diff` is in world units
    virtual void BindNode(DecoNode* value) { boundNode = value; }
    DecoNode* BoundNode() const { return boundNode.Get(); }
    virtual void UpdateIcon(std::string_view /*iconName*/) {}
    virtual void UpdateStatus() {}

    void OnLate() override;

protected:
    void FadeWithBubbles();                                     // while a place is chosen and built
    virtual Vec3 KeepClear(Vec3 position) { return position; }  // a kind may step aside for what lies above it
    static Vec3 PlaceOnScreen(Vec3 worldPosition);              // where the interface has that point of the world
    std::optional<float> CountersEdge() const;                  // the parent's height at which home's top bar ends

    Ref<Node> targetTransform;
    Vec3 offset;
    float orgScale = 1;
    Ref<DecoNode> boundNode;
};

}
