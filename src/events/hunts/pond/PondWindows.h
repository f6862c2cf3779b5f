#pragma once
// The small windows of Pond Tidy.
#include "events/kit/views/EventNotice.h"

namespace Game {

// Announces the event. However it is closed, the player takes part and comes to the pond.
class UIPopupFishPondCleanupStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
    void OnCloseClicked() override { OnButton(); }
    void ClickUIMask() override { OnButton(); }
    bool OnBack() override;

    bool isLeaving = false;
};

struct PondOffer {
    int cell = 0;
    bool isUseToken = false;  // in place of the item
    Callback<> give;          // runs when the button has closed the window
};

// Asks whether to hand in what a cell wants, and shows what that brings.
class UIPopupFishPondCleanupSubmitController : public EventWindow<PondOffer> {
    void PrivateAwake() override;
    void OnOpen() override;
    bool ClosesWithRun() const override { return true; }
};

// The Admiral's last word.
class UIPopupFishpondCleanupEndController : public EventNotice {
    void OnOpen() override;
};

}
