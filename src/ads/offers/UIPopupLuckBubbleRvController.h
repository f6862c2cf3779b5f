#pragma once
// Offers the item in a new bubble for a video. It closes by itself when the bubble bursts.
#include <optional>
#include <string>

#include "game/merge/model/MergeTypes.h"
#include "ui/windows/Window.h"

namespace Game {

struct LuckBubbleRvArgs {
    MergeBoardEnum board = MergeBoardEnum::Main;
    int bubbleIndex = -1;
    std::optional<std::string> interstitial;  // the placement that stands in for the video
};

class UIPopupLuckBubbleRvController : public Window<LuckBubbleRvArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;
    void UpdateCdTime();
};

}
