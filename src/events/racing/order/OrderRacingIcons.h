#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// The icon at home. It also brings up a stage that is over.
class Home_OrderRacing : public EventIcon {
    void OnTick() override;
};

// The icon in the order strip. While a stage runs, its bar shows the time that is left.
class Game_OrderRacing : public EventIcon {
    void OnRefresh() override;
    void OnTick() override;

    bool wasShown = false;
};

}
