#pragma once
#include "events/offers/kit/OfferWindow.h"

namespace Game {

// The window of Three Mornings: a tray for each day pack, and a bar beside them that shows how far the player has come.
class UIThreeDayStreakDealController : public OfferWindow<> {
public:
    static UIThreeDayStreakDealController* Open();  // returns null while nothing is on offer
    void PrivateAwake() override;

private:
    void OnOpen() override;
    void OnPackCollected();
    static float Progress();
};

}
