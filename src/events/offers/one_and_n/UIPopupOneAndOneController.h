#pragma once
// The window of all four one-plus-N chains. Its view has a node "Root/Gift1", "Root/Gift2"... for each step, with the
// step's "Rewards", its "Buy" button, and a "Figure" that rocks while it is that step's turn.
#include <vector>

#include "events/offers/kit/OfferWindow.h"

namespace Game {

struct ChainStep;
class OneAndNModel;

class UIPopupOneAndOneController : public OfferWindow<> {
public:
    void AnimCloseWindow(Callback<> closeCall = {}, CloseMode mode = CloseMode::Destroy) override;

private:
    void PrivateAwake() override;
    void OnOpen() override;

    void ShowSteps();
    void GetLevelReward(int index);
    void PurchaseRefresh();
    OneAndNModel& Chain() const;

    std::vector<Ref<Node>> levelGroups;
    std::vector<const ChainStep*> shown;
    bool isClose = false;
};

}
