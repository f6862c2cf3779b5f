#pragma once
#include "decoration/world/model/DecoNode.h"
#include "decoration/world/ui/GiftBar.h"
#include "platform/time/Tween.h"

namespace Game {

// The bar above the node panel. It shows how many nodes the area's next gift still needs.
class DecoProgressUI : public GiftBar {
public:
    void ShowSlider(const DecoNode& decoNode);
    // Moves the bar one node forward. Call it before the node is bought.
    void UpdateSlider(const DecoNode& decoNode, Callback<> endCall);

    void OnCreate() override;

private:
    void InitStageReward(int areaId);

    Tween moving;
};

}
