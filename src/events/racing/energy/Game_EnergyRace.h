#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// The icon in the order strip. It shows the places that are left on the next level, and warns when they run out.
class Game_EnergyRace : public EventIcon {
    void OnBound() override;
    void OnRefresh() override { ScoreUpdate(); }
    void OnTick() override;
    void ScoreUpdate();
    void WarnOfFullBale(int free);

    int lastPlaces = 0;  // the places at the last update
};

}
