#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Shows the next race with its target and first prize. Its button joins it.
class UIPopupSpeedRaceStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

}
