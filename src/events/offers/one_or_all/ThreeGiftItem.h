#pragma once
#include "events/offers/one_or_all/OneOrAllDeal.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

// One jar or tin: what it holds, and the button that buys it alone.
class ThreeGiftItem : public Component {
public:
    void Init(OneOrAllDeal& deal, const Config::ThreeGiftConfig& config);

private:
    void ShowWildCardHint();

    TimerHandle hidingHint;
};

}
