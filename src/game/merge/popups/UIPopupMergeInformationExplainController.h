#pragma once
#include <vector>

#include "game/merge/popups/MergeInfoWindow.h"

namespace Game {

// What is in a box, with its sisters above: a tap on one of them shows its contents.
class UIPopupMergeInformationExplainController : public MergeInfoWindow {
protected:
    void PrivateAwake() override;
    void Fill() override;

private:
    void Select(const TableMergeItem& item);
    std::vector<const TableMergeItem*> shown;  // by cell of the upper row
};

}
