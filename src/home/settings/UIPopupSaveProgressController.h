#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Offers the player on the login screen to sign in with an outside account. It shows the reward for linking each
// account but does not grant it. The result handlers need no open window; the login window uses them too.
class UIPopupSaveProgressController : public Window<> {
public:
    static void OnBindFacebookResult(bool success);
    static void OnBindAppleResult(bool success);
    static void SendLoginEvent();

    void PrivateAwake() override;

private:
    void OnOpen() override;
};

}
