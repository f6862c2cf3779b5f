#pragma once
// Offers what the balloon carries: for videos or gems, or as a pack for money.
#include <string>

#include "store/balloon/LuckyBalloonModel.h"
#include "ui/windows/Window.h"

namespace Protocol {
enum GameEventType : int;
}

namespace Game {

struct LuckyBalloonArgs {
    BalloonOffer offer;
    Callback<bool> callBack;  // runs on closing; true if the offer was taken or one of its videos was watched
};

class UIPopupLuckyBalloonController : public Window<LuckyBalloonArgs> {
public:
    static void PurchaseSuccess(int packId);  // ends the balloon that carries this pack, and its window

private:
    void OnOpen() override;
    void OnCloseClicked() override;
    void OnCloseWindow(bool destroy) override;

    void InitWithPay();
    void InitWithRv();
    void BindVideoButton();
    bool BindGemButton(bool canPlayVideo);
    void RefreshRvTag();

    void OnVideoEnd(bool watched);
    void BuyWithGems(const Ad::ConsumeExtend& price);
    void FlyIntoCountdown(Node& countdown);
    void Report(Protocol::GameEventType event, const std::string& paidWith = {}) const;

    std::string source = "none";  // for analytics: the ways to pay that are on offer
    bool wasUsed = false, isLeaving = false;
};

}
