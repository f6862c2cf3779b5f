#pragma once
#include "game/merge/popups/MergeInfoView.h"
#include "ui/windows/Window.h"

namespace Game {

struct MergeInfoArgs {
    const TableMergeItem* item = nullptr;
    MergeInfoOptions options;
};

// What the windows about an item have in common. MergeInfoView opens them.
class MergeInfoWindow : public Window<MergeInfoArgs> {
public:
    int mergeId() const;  // -1 before the first item

    void PrivateAwake() override;
    void OnCloseClicked() override { ClickUIMask(); }
    void ClickUIMask() override;
    bool OnBack() override;

protected:
    void OnOpen() override;  // for the item that is shown already, only the `closed` callback changes
    virtual void Fill() = 0;
    virtual bool CanClose() const { return true; }

    const TableMergeItem* itemConfig = nullptr;
    MergeInfoOptions options;
};

}
