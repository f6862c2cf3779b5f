#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// Scales another rectangle evenly so that it fits into that of its own node, whenever either changes its size.
class KeepProportionScaleByRect : public Component {
public:
    Ref<Node> ControllRect;            // the first child, unless another node is set before it is shown
    float MinScale = 0, MaxScale = 1;  // MinScale wins if they cross

    void OnShow() override;
    void OnRectChanged() override { UpdateScale(); }
    void OnCopied(const CopyMap& map) override { map.Follow(ControllRect); }
    void UpdateScale();

private:
    void InstallTarget();
};

// Sits on the scaled rectangle and reports its changes of size.
class KeepProportionScaleByRectTarget : public Component {
public:
    Ref<KeepProportionScaleByRect> Controller;

    void OnRectChanged() override;
    void OnCopied(const CopyMap& map) override { map.Follow(Controller); }
};

}
