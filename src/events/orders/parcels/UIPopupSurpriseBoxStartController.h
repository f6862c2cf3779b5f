#pragma once
#include "events/kit/views/EventWindow.h"
#include "game/rewards/CurrencyGroupManager.h"

namespace Game {

struct SurpriseBoxStartArgs {
    int parcel = 0;  // the item that the player has just got
};

// A parcel has walked in out of the snow. The button sends it to the reward queue, unless it has left with its run.
class UIPopupSurpriseBoxStartController : public EventWindow<SurpriseBoxStartArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override;
    void ClickUIMask() override { OnCloseClicked(); }
    bool OnBack() override;
    bool ClosesWithRun() const override { return true; }

    CurrencyGroupManager::Expected expected;  // the parcel, until it flies
};

}
