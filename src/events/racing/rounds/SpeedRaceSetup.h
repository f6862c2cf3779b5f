#pragma once
// Joins a speed race to the game. An edition adds only its main window, the rows in it and its order badge; see
// balloon/BalloonRace.cpp.
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/EventSetup.h"
#include "events/racing/rounds/RaceOptions.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "game/merge/model/BoardHooks.h"
#include "game/orders/model/OrderHooks.h"

namespace Game {

struct SpeedRaceJoints {
    struct IconViews {
        std::string home, board, homeWins, boardWins;
    } views;
    struct PopUps {
        std::string_view join, ending, firstEnter, unCollectRewards;
    } popUps;
    MergedOrder merged;
    OrderToken token;
    OrderTip tip;
    OrderBadgeKind badge;
    const char* scriptKey;  // shows round, score, target, rank, wins and state
    RaceOptions options;
    std::vector<int> guideSteps;
};

// Returns the setup, for the windows that the edition registers itself.
EventSetup SetUpSpeedRace(Feature& feature, SpeedRaceModel& race, const SpeedRaceJoints& joints);

}
