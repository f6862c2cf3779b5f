#pragma once
#include "events/kit/boards/BoardWindow.h"

namespace Game {

struct ButterflyRelease;

// The garden of Butterfly House: a flower for each slot of the round, the small board and the basket of waiting items.
// It shows one released butterfly at a time.
class UIButterflyWorkShopMainController : public BoardWindow {
    void PrivateAwake() override;
    void OnOpen() override;

    BoardPlace BoardInUse() const override;
    Basket Waiting() const override;
    bool IsOwnItem(int itemId) const override;
    void OnNewItem(const CellChange& change) override;
    void CheckLessons() override;
    void PointAtButterfly();

    // --- What it shows

    Node& Flower(int slot) const;
    void RefreshProgress();
    void CheckFinish();

    // --- A released butterfly

    Routine ShowRelease(ButterflyRelease release);
    void FlyOtherReward(int itemId);
};

}
