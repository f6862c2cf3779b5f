#pragma once
#include "events/kit/views/PrizeBox.h"

namespace Game {

// The chest of a paid place, which its look tells.
class RacePrizeBox : public PrizeBox {
protected:
    void OnOpen() override;
    void OnCollect() override;
};

// The same with the sound of its edition.
class SpeedRaceOpenBox : public RacePrizeBox {
    void OnOpen() override;
};

// Fills what the chest's window and the winner's window share: the player's head and the place's text.
void ShowSpeedRacePlace(const Component& window, int place);

}
