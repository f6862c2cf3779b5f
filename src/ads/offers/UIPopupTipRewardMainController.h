#pragma once
// Shows a customer's tip beside what a video would add to it. Closing the window takes the plain tip.
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "ui/windows/Window.h"

namespace Game {

struct TipRewardArgs {
    int headId = 0;              // the customer
    ResList tip;                 // already scaled
    Query<ResList> tokens = {};  // what events still pay for
};

class UIPopupTipRewardMainController : public Window<TipRewardArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override;
    void OnCloseWindow(bool destroy) override;

    void ShowRewards();
    void DropEndedTokens();
    void OnVideoEnd(bool watched);

    Ref<Node> portrait;
};

}
