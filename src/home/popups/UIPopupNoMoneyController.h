#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Sends a player who cannot pay for a decoration to the board, where they can earn more.
class UIPopupNoMoneyController : public Window<> {
public:
    static void ShowUI() { UIManager::Open<UIPopupNoMoneyController>(); }

    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::UIPopupNoMoneyController>();
