#pragma once
#include "ui/windows/UIWindow.h"

namespace Game {

// Introduces the energy multiplier, once.
class UIPopupEnergyTorrentStartController : public UIWindowController {
public:
    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;
};

// Switches it on and off, as long as there is only the double one.
class UIPopupEnergyTorrentMainController : public UIWindowController {
public:
    void PrivateAwake() override;
    void OnOpenWindow(const Value::List& objs) override;
    void OnCloseWindow(bool destroy) override;

private:
    void Refresh();
    bool wasOpen = false;
};

}
