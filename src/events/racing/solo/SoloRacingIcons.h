#pragma once
#include "events/kit/views/EventIcon.h"
#include "events/racing/solo/SoloScoreBar.h"

namespace Game {

// The icon at home. It also brings up the result of a race, even after the run has ended.
class Home_SoloRacing : public EventIcon {
    void OnTick() override;
};

// The icon in the order strip, with the scores of the player and the leading robot.
class Game_SoloRacing : public EventIcon {
    void OnBound() override;
    void OnRefresh() override { RefreshScores(); }  // a new run has scores of its own
    void OnTick() override;
    void RefreshScores();

    Ref<SoloScoreBar> bar;
    bool wasShown = false;
};

}
