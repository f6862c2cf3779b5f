#pragma once
#include "events/offers/daily/DailyGiftModel.h"
#include "events/offers/kit/OfferWindow.h"

namespace Game {

// The window of Elevenses: the pack on offer, beside a cake stand that is emptied from the top as the day's packs are
// bought. It closes when they are sold out.
class UIPopupDailyGiftPackController : public OfferWindow<> {
public:
    void PrivateAwake() override;
    void SetReward();

private:
    void OnOpen() override { SetReward(); }
    void ShowCakes(int packsLeft);
    void Buy();

    Deal shown;
};

}
