#pragma once
// What the entry icons of a race ask its model, whatever record it has. It is a second base beside EventModel.
#include <optional>

#include "common/events/Event.h"
#include "events/kit/robots/RobotRace.h"

namespace Game {

struct SpeedRaceEvents {
    Event<const Racers&> scoreUpdate;  // with the racers whose scores have changed
    Event<> rankUpdate;                // A racer has come to rest in the main window.
    Event<> join, done, award;
    Event<int> scoreArrived;  // It is raised at once, for each token that lands and for score that does not fly.
};

struct RaceStanding {
    int rank = 0;  // from 1
    int score = 0;
};

class RaceWithPlaces {
public:
    virtual ~RaceWithPlaces() = default;
    virtual const SpeedRaceEvents& Events() const = 0;
    virtual std::optional<RaceStanding> Standing() const = 0;  // nothing between the races
    virtual bool TimeCheckRacingEnding() = 0;  // opens the main window on a race that waits for its award
};

}
