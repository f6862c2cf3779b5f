#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Announces the order: what it asks for and what it pays. Its clock stands still at the length of the countdown, and it
// closes with the order.
class UIPopupLimitedTimeOrderController : public EventNotice {
    void OnOpen() override;
    int64_t TimeLeft() const override;
};

}
