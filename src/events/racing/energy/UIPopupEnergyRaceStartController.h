#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Invites to a new ladder, or to go on with the next level.
class UIPopupEnergyRaceStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

}
