#pragma once
// Joins a ranked event to the game. An edition adds only its main window and its sources of score; see
// cat/CatSwimming.cpp.
#include <string>
#include <string_view>

#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "events/ranked/RankedModel.h"

namespace Game {

struct RankedJoints {
    std::string homeIcon, boardIcon;                                   // views
    std::string_view startPopUp = {}, endPopUp = {}, ranksPopUp = {};  // names in the pop-up queue
    GuidedEvent guide;
    bool showsTotal = false;  // on the board, until the player has a rank
    const char* scriptKey;    // shows score, levels, waiting and rank
};

// Returns the setup, for the windows that the edition registers itself.
EventSetup SetUpRanked(Feature& feature, RankedModel& model, const RankedJoints& joints);

}
