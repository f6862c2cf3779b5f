#pragma once
#include <cstdint>

#include "events/offers/kit/OfferWindow.h"
#include "events/offers/seasonal/ChristmasGiftModel.h"

namespace Game {

// Shows the seasonal pack with its price and discount. It closes when the pack has been bought or its time is up.
class UIPopupChristmasGiftPackController : public OfferWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;

    void OnClickBtn();
    void OnPurchase();

    const ChristmasGiftModel::Pack* pack = nullptr;
};

}
