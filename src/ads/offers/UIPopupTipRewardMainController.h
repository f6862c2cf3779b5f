#pragma once
// Shows a customer's tip beside what a video would add to it. Closing the window takes the plain tip.
#include "ads/offers/VideoOfferWindow.h"
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"

namespace Game {

struct TipRewardArgs {
    int headId = 0;              // the customer
    ResList tip;                 // already scaled
    Query<ResList> tokens = {};  // what events still pay for
};

class UIPopupTipRewardMainController : public VideoOfferWindow<TipRewardArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnDecline() override;
    void OnCloseWindow(bool destroy) override;

    void ShowRewards();
    void DropEndedTokens();
    void OnVideoEnd(bool watched);
    bool Settle();

    Ref<Node> portrait;
    bool isSettled = false;
};

}
