#pragma once
#include <string>

#include "ui/windows/Window.h"

namespace Game {

// The settings: the player's head, name and id, three switches, and the ways to language, help and account.
class UIPopupSetController : public Window<> {
public:
    void PrivateAwake() override;
    void OnDestroy() override;

private:
    void OnOpen() override;
    void BindPlayer();
    void BindSwitches();
    void BindLinks();
    void RefreshUI();
    void UpdateHead();

    void BindFacebook();
    void BindApple();
    void OnBindResult(bool success, std::string_view failureText);

    std::string idText;
};

}
