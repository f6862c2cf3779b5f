#pragma once
#include <functional>
#include <string_view>

#include "game/merge/screen/MergePackageUnit.h"
#include "ui/windows/UIWindow.h"

namespace Game {

enum class Drop;

// Asks whether a tool shall raise, copy or split that item. The answer comes when the window has closed.
void OpenToolWindow(Drop question, int itemId, int toolId, std::function<void(bool yes)> answer);

// The same for the other questions about one item: UINameConst::UIPopupMergeWarning, UIPopupThumbtack.
void AskAboutItem(std::string_view window, int itemId, std::function<void(bool yes)> answer);

// A question about an item. What it would become and the tool that does it are shown where the view has room for them.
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
