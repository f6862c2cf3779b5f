#pragma once
#include "game/economy/ResData.h"
#include "ui/windows/Window.h"

namespace Game {

struct WelcomeBackArgs {
    ResList gift;
};

// Pays a returning player gems in proportion to their earlier purchases, once per save, and leads to the greeting.
class UIPopupWelcomeBackController : public Window<WelcomeBackArgs> {
public:
    static bool CanShow();  // opens the window if it is due

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void Confirm();
};

// Greets the player. However it is dismissed, the tutorial's checks at home follow.
class UIPopupWelcomeController : public Window<> {
public:
    void PrivateAwake() override;
    void ClickUIMask() override;
    bool OnBack() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void Dismiss();
};

}
