#pragma once
#include "decoration/world/model/DecoNode.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"

namespace Game {

// The bar above the node panel. It shows how many nodes the area's next gift still needs, and what is in that gift.
class DecoProgressUI : public Component {
public:
    void ShowSlider(const DecoNode& decoNode);
    // Moves the bar one node forward. Call it before the node is bought.
    void UpdateSlider(const DecoNode& decoNode, Callback<> endCall);
    void SetRewardShow(bool isShow);  // the bubble with the gift's contents

    void OnCreate() override;

private:
    void InitStageReward(int areaId);
    void ShowCounts(int count, int total);
    void OnClickReward();

    bool isShowReward = false;
    TimerHandle autoClose;
    Tween moving;
};

}
