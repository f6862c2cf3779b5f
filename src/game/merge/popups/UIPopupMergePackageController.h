#pragma once
#include <vector>

#include "game/merge/popups/Bag.h"
#include "ui/windows/Window.h"

namespace Game {

class MergeBoardItem;
class MergePackageUnit;

struct BagArgs {
    BagType area = BagType::Normal;
};

// The window of a bag: the items in it, the free slots, and the next slot to buy. A tapped item goes back to the board.
class UIPopupMergePackageController : public Window<BagArgs> {
public:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override { ClickUIMask(); }
    void ClickUIMask() override;
    bool OnBack() override;
    void OnCloseWindow(bool destroy) override;

private:
    void RefreshBag();
    void SetUnitCount(size_t count);
    void FitRows();
    void ShowPrice();
    void PointOut(int slot);
    void UseItem(int slot);
    void ShowLanding(MergeBoardItem& item);
    void AskAbout(int slot);
    void AddBagUnit();

    std::vector<Ref<MergePackageUnit>> units;  // by slot; the last one is for sale
    std::vector<int> takenCells;               // cells of the board that took items out of the bag
    int usedSlot = -1;
    double usedAt = 0;  // real time
};

}
