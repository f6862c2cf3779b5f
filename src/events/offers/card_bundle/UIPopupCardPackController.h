#pragma once
#include "events/offers/card_bundle/CardPackConfigManager.h"
#include "events/offers/kit/OfferWindow.h"

namespace Game {

// Shows the bundle with its former and its present price. It closes when the bundle has been bought, or the album that
// its cards are for has ended.
class UIPopupCardPackController : public OfferWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;
    void OnBtnBuy();

    const Config::CardPackConfig* pack = nullptr;
};

}
