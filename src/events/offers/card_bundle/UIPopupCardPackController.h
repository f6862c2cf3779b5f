#pragma once
#include "events/offers/kit/OfferWindow.h"

namespace Game {

// Shows the bundle with its former and its present price. It closes when the bundle has been bought.
class UIPopupCardPackController : public OfferWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnBtnBuy();
};

}
