#pragma once
// The debug options that the races with places have in common.
#include <vector>

#include "events/kit/EventSetup.h"

namespace Game {

struct RaceOptions {
    const char *category, *reset, *resetLabel, *resetGuide, *resetGuideLabel;
    const char *score, *addScore, *robotIndex, *robotScore, *setRobot, *endTime;
};

struct RaceOptionActions {
    Callback<> reset;
    Callback<int /*score*/> addScore;
    Callback<int /*index*/, int /*score*/> setRobotScore;
};

void AddRaceOptions(Feature& feature, EventSetup& event, TimedEvent& race, const RaceOptions& names,
                    const std::vector<int>& guideSteps, const RaceOptionActions& actions);

}
