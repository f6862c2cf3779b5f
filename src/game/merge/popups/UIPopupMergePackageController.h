#pragma once
#include <vector>

#include "game/merge/popups/Bag.h"
#include "ui/windows/UIWindow.h"

namespace Game {

class MergePackageUnit;

// The window of a bag: the items in it, the free slots, and the next slot to buy. A tapped item goes back to the board.
class UIPopupMergePackageController : public UIWindowController {
public:
    void PrivateAwake() override;
    void OnOpenWindow(const Value::List& objs) override;  // a BagType, or the normal bag
    void ClickUIMask() override;
    bool OnBack() override;
    void OnCloseWindow(bool destroy) override;

private:
    void RefreshBag();
    void SetUnitCount(size_t count);
    void FitHeight(int rows);
    void PointOut(int slot);
    void UseItem(int slot);
    void AskAbout(int slot);
    void AddBagUnit();

    BagType area = BagType::Normal;
    std::vector<Ref<MergePackageUnit>> units;  // by slot; the last one is for sale
    std::vector<int> GetOutItemPositionList;   // cells of the board that took items out of the bag
};

}
