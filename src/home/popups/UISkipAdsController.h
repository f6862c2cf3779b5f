#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Sells the removal of ads. It closes after any successful purchase.
class UISkipAdsController : public Window<> {
public:
    static constexpr int RemoveAdShopId = 99;
    void PrivateAwake() override;

private:
    void OnOpen() override;
    void Refresh();
};

}
