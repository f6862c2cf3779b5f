#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

struct BalloonRacingRewardArgs {
    ResList rewards;  // They are not the player's yet.
    int place = 1;
};

// Announces a place and leads on to its chest, which grants the rewards. The race's own ending goes straight to the
// chest; this window is for a prize from elsewhere.
class UIBalloonRacingRewardController : public EventWindow<BalloonRacingRewardArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void ClickUIMask() override {}
    bool OnBack() override;
    void GoToChest();

    bool isLeaving = false;
};

}
