#pragma once
#include <functional>

#include "game/merge/screen/MergePackageUnit.h"
#include "ui/windows/UIWindow.h"

namespace Game {

enum class Drop;

// Asks whether a tool shall raise, copy or split that item. The answer comes when the window has closed.
void OpenToolWindow(Drop question, int itemId, int toolId, std::function<void(bool yes)> answer);

// Shows the item and what it becomes.
class UIPopupMergeToolController : public UIWindowController {
public:
    void PrivateAwake() override;
    void SetItems(int itemId, int resultId, int toolId, std::function<void(bool yes)> answer);
    void ClickUIMask() override;
    bool OnBack() override;

private:
    void Answer(bool yes);
    std::function<void(bool yes)> answer;
};

}
