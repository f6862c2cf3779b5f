#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// The icon at home, with the player's place.
class Home_CityExpress : public EventIcon {
    void OnRefresh() override;
};

// The icon in the order strip. It scrolls into sight when the player has reached the target.
class Game_CityExpress : public EventIcon {
    void OnRefresh() override;

    bool Finish = false;
};

}
