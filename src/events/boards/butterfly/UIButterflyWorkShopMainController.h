#pragma once
#include <cstdint>

#include "events/kit/views/EventWindow.h"

namespace Game {

class ButterflyWorkShopMergeBoard;
struct ButterflyRelease;

// The garden of Butterfly House: a flower for each slot of the round, the small board and the basket of waiting items.
// While it is open its board is the current one. It shows one released butterfly at a time and stays open meanwhile.
class UIButterflyWorkShopMainController : public EventWindow<> {
public:
    bool OnBack() override;
    void ClickUIMask() override {}  // a drag may end beside the window
    void OnCloseClicked() override;
    bool IsReleasing() const { return IsInUseItem; }

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;
    void OnTimeUp() override;

    // --- What it shows

    Node& Flower(int slot) const;
    void InitFlowers();
    void RefreshButtons();
    void RefreshProgress();
    void CheckFinish();

    // --- Buttons

    void OnNewItemBtn();
    void OnPlayBtn();
    void OnBtnBuy();

    // --- A released butterfly, step by step

    void GrowProgressView(const ButterflyRelease& release);
    void OnButterflyLanded(const ButterflyRelease& release);
    void ShowPrizes(const ButterflyRelease& release);
    void FlyOtherReward(int itemId);
    void EndRelease();

    Ref<ButterflyWorkShopMergeBoard> mergeBoard;
    bool IsInUseItem = false;
    int64_t LastClickNewItemBtnTime = 0;  // server milliseconds
};

}
