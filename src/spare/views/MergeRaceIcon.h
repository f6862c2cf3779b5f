#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// A plain icon of a race for a screen that has no entry slots: the time left and the player's place, which is 0 between
// races. Its classes need no registration. Attach one to its view, wherever that stands, and call Init.
class MergeRaceIcon : public EventIcon {
protected:
    // `place` counts from 1.
    void InitFor(TimedEvent& race, std::string_view view, Callback<> open, Query<int> place);

private:
    void OnBound() override;
    void OnRefresh() override { ScoreUpdate(); }
    void OnTick() override;
    void ScoreUpdate();

    Query<int> myPlace;
    bool wasShown = false;
};

}
