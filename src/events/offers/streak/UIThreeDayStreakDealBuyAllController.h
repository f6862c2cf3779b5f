#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

// Offers the three mornings in one pack after the end. It shows what the saved record holds, because the run's sheets
// may be gone. The model opens it, and closes it after the purchase.
class UIThreeDayStreakDealBuyAllController : public EventWindow<> {
    void OnOpen() override;
};

}
