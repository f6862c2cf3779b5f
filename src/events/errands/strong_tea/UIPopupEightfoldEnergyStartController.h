#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

struct EightfoldStartArgs {
    Callback<> closeAction;  // runs when either button has closed the window
};

// Announces the eightfold multiplier. Its button leads to the board, where the tutorial points at the multiplier.
class UIPopupEightfoldEnergyStartController : public EventWindow<EightfoldStartArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override { AnimCloseWindow(args.closeAction); }
    void OnNewButton();
};

}
