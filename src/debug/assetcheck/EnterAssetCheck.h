#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Counts the hidden gesture that starts the asset check: so many taps in each upper corner, for so many rounds
// (settings/AssetCheck.json). One tap too many ends the attempt. `option open Android/EnterAssetCheck` arms it.
class EnterAssetCheck : public Window<> {
    void PrivateAwake() override;
    void LeftOnClick() { ++leftCnt, Enter(); }
    void RightOnClick() { ++rightCnt, Enter(); }
    void Enter();

    int leftCnt = 0, rightCnt = 0, tapCount = 0, loopTime = 0;
    bool enter = false;
};

}
