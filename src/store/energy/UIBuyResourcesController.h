#pragma once
#include "game/economy/BuyResourceManager.h"
#include "ui/windows/Window.h"

namespace Game {

// Offers a missing resource for money. Declining leads on to the usual way to get it.
class UIBuyResourcesController : public Window<ResourceOfferArgs> {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override { OnCloseClick(Outcome::Declined); }
    void ClickUIMask() override;

private:
    enum class Outcome { Bought, Declined };

    void OnOpen() override;
    void OnCloseClick(Outcome outcome);

    int shopId = -1;
};

}
