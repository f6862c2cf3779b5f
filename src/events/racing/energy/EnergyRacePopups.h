#pragma once
#include "events/kit/views/EventNotice.h"
#include "events/kit/views/PrizeBox.h"

namespace Game {

// Invites to a new ladder, or to go on with the next level.
class UIPopupEnergyRaceStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
    void OnCloseWindow(bool destroy) override;
};

// The chest of a place on the podium, which its look tells.
class UIEnergyRaceOpenBoxController : public PrizeBox {
    void OnOpen() override;
    void OnCollect() override;
};

}
