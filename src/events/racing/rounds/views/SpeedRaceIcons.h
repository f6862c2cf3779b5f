#pragma once
// The entry icons of a race with places. The icons of the wins need no class.
#include <optional>

#include "events/kit/views/EventIcon.h"
#include "events/racing/rounds/RaceWithPlaces.h"

namespace Game {

// Between races an icon has no bar. Its time then keeps the line that they share to itself.
void ShowRaceBar(const EventIcon& icon, bool isRacing);

// Shows the player's place. It also looks for a race that waits for its award, even when the run is over.
class SpeedRaceHomeIcon : public EventIcon {
    void OnBound() override;
    void OnRefresh() override { ScoreUpdate(); }
    void OnTick() override;
    void ScoreUpdate();
};

// Shows the player's place, which rolls up or down when it changes. Their own score counts when its tokens arrive.
class SpeedRaceBoardIcon : public EventIcon {
public:
    void OnShow() override;

private:
    void OnBound() override;
    void OnTick() override;
    void OnScoresChanged(const Racers& changed);
    void ScoreUpdate();

    bool isBound = false, wasShown = false;
    std::optional<RaceStanding> shown;
};

}
