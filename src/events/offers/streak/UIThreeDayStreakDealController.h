#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

// The window of Three Mornings: a tray for each day pack, and a bar beside them that shows how far the player has come.
class UIThreeDayStreakDealController : public EventWindow<> {
public:
    static UIThreeDayStreakDealController* Open();  // returns null while nothing is on offer
    void PrivateAwake() override;

private:
    void OnOpen() override;
    void OnPackCollected();
    static float Progress();
};

}
