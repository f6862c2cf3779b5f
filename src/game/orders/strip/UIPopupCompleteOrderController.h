#pragma once
#include <vector>

#include "ui/windows/Window.h"

namespace Game {

struct CompleteOrderArgs {
    std::vector<int> items;  // one entry for each item that leaves the bag
    Callback<> confirmed = {};
};

// Asks before an order takes items out of the bag.
class UIPopupCompleteOrderController : public Window<CompleteOrderArgs> {
public:
    static void ShowEnsurePopup(std::vector<int> items, Callback<> confirmed);

    void PrivateAwake() override;
    void OnOpen() override;
};

}
