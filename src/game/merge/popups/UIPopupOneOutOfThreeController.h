#pragma once
#include <vector>

#include "game/merge/model/MergeTypes.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// What is in a choice box. Opened for the box in a cell, the player takes one thing out of it, which then waits for a
// free cell; opened for a kind of box only, it just shows them.
class UIPopupOneOutOfThreeController : public UIWindowController {
public:
    void PrivateAwake() override;
    void OnOpenWindow(const Value::List& objs) override;  // item, and the cell

private:
    void Choose(size_t choice);
    void Claim();

    MergeItemPtr box;
    int cell = -1;
    std::vector<int> choices;
    std::vector<Node*> slots;
    size_t chosen = 0;
};

}
