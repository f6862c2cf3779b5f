#pragma once
#include "game/economy/ResData.h"
#include "ui/windows/Window.h"

namespace Game {

// Apologises with the first two gifts of the global value "compensate_item". It pays at every opening, so whoever opens
// it has to remember that.
class UIPopupCompensateController : public Window<> {
public:
    void PrivateAwake() override;

private:
    void Claim();

    ResList rewardDatas;
};

}
