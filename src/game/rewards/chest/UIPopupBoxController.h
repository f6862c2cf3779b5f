#pragma once
#include "ui/windows/Window.h"

namespace Game {

// A prompt whose button takes the player to the merge board.
class UIPopupBoxController : public Window<> {
    void PrivateAwake() override;
    void OnCloseClicked() override { CloseNow(); }
};

}
