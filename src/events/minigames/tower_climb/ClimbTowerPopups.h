#pragma once
// The pop-ups of Up the Mill, and its tile in the shop.
#include "ui/windows/Window.h"

namespace Game {

// Sells the day's second climb for gems. The first one ever is cheaper.
class UIPopupClimbTowerPayController : public Window<> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;
    void OnClickBuy();

    bool hasBought = false;
};

struct ClimbTowerQuestionArgs {
    Callback<> yes;
};

// Asks before the player goes home, with the basket or without it.
class UIPopupClimbTowerQuitController : public Window<ClimbTowerQuestionArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
};

// The way to the mill, on the shop's energy shelf.
class ClimbTowerShopItem : public Component {
public:
    static void AddTo(Node& shelf);
    void OnCreate() override;
    void OnStart() override;

private:
    void InvokeUpdate();
    static void OnClickBuy();
};

}
