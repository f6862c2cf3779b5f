#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Invites to the next race.
class UIPopupCoinRaceRacingStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

// Shows the places won, once all races are run.
class UIPopupCoinRaceRacingEndController : public EventNotice {
    void OnOpen() override;
};

}
