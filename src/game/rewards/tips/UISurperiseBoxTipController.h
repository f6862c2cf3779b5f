#pragma once
#include "platform/time/Timers.h"
#include "ui/windows/Window.h"

namespace Game {

// Explains a surprise box above the item, whose world position is the argument. It closes after three seconds or on a
// press beside it.
class UISurperiseBoxTipController : public Window<Vec3> {
public:
    void OnFrame() override;

private:
    void OnOpen() override;

    TimerHandle closing;
};

}
