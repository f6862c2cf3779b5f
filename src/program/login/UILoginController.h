#pragma once
// The login window, which shows only when the silent login has failed or the player has been logged out. Whatever
// the play button's login brings, the player enters the game, offline if need be.
#include <optional>

#include "ui/windows/Window.h"

namespace Game {

class UILoginController : public Window<> {
public:
    // The end of every way of logging in. It leads into the game half a second later, and is safe to call twice.
    static void OnLoginResult(bool loginResult);

    void LogIn();  // does what the play button does

    void PrivateAwake() override;
    bool OnBack() override { return false; }  // the quit question answers the back key

private:
    void OnOpen() override;
    void OnSocialLogin();
    bool TakeTap();  // returns false for a tap that follows the last one too soon

    std::optional<double> lastTapAt;  // real time
};

}
