#pragma once
#include "events/kit/views/EventNotice.h"

namespace Game {

// Felix strikes up. The player has joined by then, and the jig lasts as long as the window counts down.
class UIPopupComboPlayStartController : public EventNotice {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnButton() override { AnimCloseWindow(GoToBoard); }
};

// The steps of the dance.
class UIComboPlayHelpController : public EventNotice {
    void OnOpen() override;
};

}
