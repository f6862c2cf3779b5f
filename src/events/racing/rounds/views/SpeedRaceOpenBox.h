#pragma once
#include <vector>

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

// Fills the two rows of the window that closes all races with a rosette for each of them. The window is as tall as its
// rows ask for.
void ShowRosettes(const Component& window, const std::vector<int>& looks);

}
