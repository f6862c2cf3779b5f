#pragma once
#include "events/ranked/RankedWindow.h"

namespace Game {

// The stream with its pads. The cat hops from one to the next, on alternating sides.
class UICatSwimmingMainController : public RankedWindow {
    Node& Figure() const override;
    RewardTrack Track() const override;
    void DressLevel(const RewardTrack::Step& level, Node& row) override;
    void PlaceFigure(int level) override;
    void Climb(int level) override;
    void Teach() override;
    void OnBusy(bool isBusy) override;
    void ShowStream();
};

}
