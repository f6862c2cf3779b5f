#pragma once
#include <string>

#include "ui/windows/Window.h"

namespace Game {

struct BuyDiamondArgs {
    std::string biData1, biData3;  // tell analytics what led here
};

// Offers a few gems for a video. The advertising grants them itself.
class UIBuyDiamondController : public Window<BuyDiamondArgs> {
public:
    static bool TryShow(const std::string& source, const std::string& data3);  // false while no video can play

    void PrivateAwake() override;
    void OnCloseClicked() override;
    void ClickUIMask() override;

private:
    void ShowViews();
};

}
