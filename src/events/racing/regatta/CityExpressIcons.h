#pragma once
#include "events/kit/views/ClaimIcon.h"

namespace Game {

// The icon at home, with the player's place.
class Home_CityExpress : public EventIcon {
    void OnRefresh() override;
};

// The icon in the order strip. Its button leads to the prize of a player who has reached the target.
class Game_CityExpress : public ClaimIcon {
    bool CanClaim() const override;
    void Claim() override;
    void OnRefresh() override;
};

}
