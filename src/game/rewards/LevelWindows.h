#pragma once
#include "game/rewards/CurrencyGroupManager.h"
#include "ui/windows/Window.h"

namespace Game {

// How far the next level is, and what it will bring.
class UIPopupMergeLevelTipsController : public Window<> {
    void OnOpen() override;
};

// Opening it raises the level. What that brings is the player's from then on; the button sends it on its way.
class UIPopupMergeLevelTipsShowController : public Window<> {
public:
    void PrivateAwake() override;
    void OnOpen() override;
    void ClickUIMask() override;

private:
    void Collect();
    CurrencyGroupManager::Expected expected;  // the prizes, until they fly
};

}
