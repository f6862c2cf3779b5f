#pragma once
#include "events/kit/views/EventNotice.h"
#include "events/racing/order/OrderRacingModel.h"

namespace Game {

// Offers the next round.
class UIPopupOrderRacingStartController : public EventNotice {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnButton() override;
};

// Says goodbye after the last round.
class UIPopupOrderRacingEndController : public EventNotice {
    void OnOpen() override { OrderRacingModel::Instance().Storage().isShowEnd = true; }
};

// Shows with whom the player shares the prize. It has been paid before, and flies to the bar when the player takes it.
class UIOrderRacingOpenBoxController : public EventWindow<OrderRaceResult> {
    void PrivateAwake() override;
    void OnOpen() override;
    void ClickUIMask() override {}

    void ShowPartners();
    void Collect();
};

}
