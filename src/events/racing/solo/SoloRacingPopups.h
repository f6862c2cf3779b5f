#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Offers the next race and shows its prize.
class UIPopupSoloRacingStartController : public EventNotice {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnButton() override;
};

// Consoles the player after a lost race. `then` runs however they close it.
class UIPopupSoloRacingFailController : public EventNotice {
    void OnCloseClicked() override { OnButton(); }
    bool OnBack() override;
};

// Says goodbye after the last race, or after the run.
class UIPopupSoloRacingEndController : public EventNotice {
    void OnOpen() override;
};

}
