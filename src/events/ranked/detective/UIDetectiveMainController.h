#pragma once
#include <string_view>

#include "events/ranked/RankedWindow.h"

namespace Game {

// The dog on the trail. Below him lie the clues, and how far the next one is.
class UIDetectiveMainController : public RankedWindow {
    Node& Figure() const override { return Child("Root/Detective"); }
    void PlaceFigure(int level) override;
    void Climb(int level) override;
    void DressLevel(const RewardTrack::Step& level, Node& row) override;
    void OnTimeUp() override;
    void Say(std::string_view text);  // in the dog's speech bubble
    void CenterBar();
    void DropButton();

    bool isTrailCold = false;  // the run has ended, and the pie has not been found
};

}
