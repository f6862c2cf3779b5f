#pragma once
#include <vector>

#include "game/merge/model/MergeTypes.h"
#include "ui/windows/Window.h"

namespace Game {

struct ChoiceBoxArgs {
    int itemId = 0;
    MergeBoardEnum board = MergeBoardEnum::Main;
    int cell = -1;      // -1 only shows the contents
    Callback<> closed;  // after the player closed it
};

// What is in a choice box. Opened for the box in a cell, the player takes one thing out of it, which then waits for a
// free cell; opened for a kind of box only, it just shows them.
class UIPopupOneOutOfThreeController : public Window<ChoiceBoxArgs> {
public:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override { AnimCloseWindow(args.closed); }

private:
    void Choose(size_t choice);
    void Claim();

    MergeItemPtr box;
    std::vector<int> choices;
    std::vector<Node*> slots;
    size_t chosen = 0;
};

}
