#pragma once
#include "game/merge/popups/MergeInfoView.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// What the windows about an item have in common. MergeInfoView opens them.
class MergeInfoWindow : public UIWindowController {
public:
    // For the item that is shown already, only what happens on closing changes.
    void SetInfomations(const TableMergeItem& config, MergeInfoOptions newOptions);
    int mergeId() const;  // -1 before the first item

    void PrivateAwake() override;
    void ClickUIMask() override;
    bool OnBack() override;

protected:
    virtual void Fill() = 0;
    virtual bool CanClose() const { return true; }

    const TableMergeItem* itemConfig = nullptr;
    MergeInfoOptions options;
};

}
