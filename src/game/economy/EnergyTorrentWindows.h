#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Introduces the energy multiplier, once.
class UIPopupEnergyTorrentStartController : public Window<> {
public:
    void ClickUIMask() override { AnimCloseWindow(); }
    void OnCloseWindow(bool destroy) override;
};

// Switches it on and off, as long as there is only the double one.
class UIPopupEnergyTorrentMainController : public Window<> {
public:
    void PrivateAwake() override;
    void OnOpen() override;
    void ClickUIMask() override { AnimCloseWindow(); }
    void OnCloseWindow(bool destroy) override;

private:
    void Refresh();
    bool wasOpen = false;
};

// Says in a few words what a tap costs now, and goes by itself. A new tip replaces the one that is showing.
class UIEnergyTorrentTipsController : public Window<> {
public:
    static void ShowTips();
    static void Show(const std::string& text, double stay);         // seconds
    void PlayAnim(const std::string& content, Callback<> endCall);  // calls back when the tip has appeared

    void PrivateAwake() override;
};

}
