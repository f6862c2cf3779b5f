#pragma once
#include "events/racing/rounds/views/SpeedRaceIcons.h"

namespace Game {

// The icon in the order strip. Its bar shows the way to the race's target, and all coins after the last race.
class Game_CoinRaceRacing : public SpeedRaceBoardIcon {
    void OnRefresh() override;
};

}
