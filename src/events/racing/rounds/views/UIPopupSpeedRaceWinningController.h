#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

struct SpeedRaceWinningArgs {
    Callback<> endCall;  // runs when the window has closed
};

// Shows the wins and the chest that three of them open. A chest that is due is paid at once.
class UIPopupSpeedRaceWinningController : public EventWindow<SpeedRaceWinningArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;
};

}
