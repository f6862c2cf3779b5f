#pragma once
#include <string>
#include <string_view>

#include "game/merge/screen/MergePackageUnit.h"
#include "platform/core/Callback.h"
#include "ui/windows/Window.h"

namespace Game {

enum class Drop;

// Asks whether a tool shall raise, copy or split that item. The answer comes when the window has closed.
void OpenToolWindow(Drop question, int itemId, int toolId, Callback<bool /*yes*/> answer);

// The same for the other questions about one item: UINameConst::UIPopupMergeWarning, UIPopupThumbtack.
void AskAboutItem(std::string_view window, int itemId, Callback<bool /*yes*/> answer);

struct ItemQuestion {
    int itemId = -1, resultId = -1, resultCount = 1, toolId = -1;
    MergePackageUnitType cell = MergePackageUnitType::increasItem;
    std::string text, yes;  // when empty, the view's own stays
    Callback<bool /*yes*/> answer;
};

// A question about an item. What it would become and the tool that does it are shown where the view has room for them.
class UIPopupMergeToolController : public Window<ItemQuestion> {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override { Answer(false); }
    void ClickUIMask() override;
    bool OnBack() override;

private:
    void OnOpen() override;
    void Answer(bool yes);

    bool isAnswered = false;
};

}
