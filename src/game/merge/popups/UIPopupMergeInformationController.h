#pragma once
#include <vector>

#include "game/merge/popups/MergeInfoWindow.h"

namespace Game {

// All about an item: its chain, what it makes or which producers make it, what its next level adds, and a button that
// leads to a place where it can be had.
class UIPopupMergeInformationController : public MergeInfoWindow {
public:
    void SetResourcesActive(bool active);  // that button
    bool IsResourcesActive() const;

    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;

protected:
    void Fill() override;
    bool CanClose() const override;

private:
    void InitItems();
    void TakeAwards();
    void InitProduct();
    void InstantiateNextCell();
    void ShowAnimation();
    void FillCells(const char* name, const std::vector<int>& items);
    void GetResource();

    Ref<Node> panel;
};

}
