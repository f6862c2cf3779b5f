#pragma once
#include "events/kit/robots/RobotRace.h"
#include "platform/scene/Component.h"

namespace Game {

// A racer's head in a frog's hood, golden for the player.
class OrderRacingHeadItem : public Component {
public:
    void Init(const Racer& racer, bool isShown);
    void Show(bool isShown);
    void DoFallAnim();  // goes under
    // The size at which a copy above all windows looks like this head.
    float FlightScale() const;
};

}
