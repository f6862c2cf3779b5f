#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Introduces the energy multiplier, once.
class UIPopupEnergyTorrentStartController : public Window<> {
public:
    void OnCloseWindow(bool destroy) override;
};

// Switches it on and off, as long as there is only the double one.
class UIPopupEnergyTorrentMainController : public Window<> {
public:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;

private:
    void Refresh();
    bool wasOpen = false;
};

}
