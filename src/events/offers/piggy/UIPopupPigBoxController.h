#pragma once
#include <string>

#include "events/kit/views/EventWindow.h"

namespace Game {

// Shows the current bank with its two thresholds and sells it. After a purchase it shows the next bank. It stays open
// when the time runs out, so a player who is about to pay is not cut off, and goes on with the next run.
class UIPopupPigBoxController : public EventWindow<> {
    void PrivateAwake() override;
    void ClickUIMask() override { AnimCloseWindow(); }
    void OnFirstFrame() override;

    void UpdateView();
    void UpdateBuyButton(bool canBuy);
    void PurchaseRefresh(int index, int shopId);

    int shownShopId = 0;
    std::string shownRun;
};

}
