#include "game/merge/screen/ToolWindow.h"

#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/rules/Drop.h"
#include "platform/assets/Atlas.h"
#include "platform/widgets/Image.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void UIPopupMergeToolController::PrivateAwake() {
    BindClick("Root/ContentGroup/ButtonGroup/ButtonNew", [this](Node&) { Answer(true); });
    BindClick("Root/ContentGroup/ButtonGroup/ButtonReturn", [this](Node&) { ClickUIMask(); });
    BindClick("Root/BgPopupBoand/ButtonClose", [this](Node&) { ClickUIMask(); });
}

void UIPopupMergeToolController::SetItems(int itemId, int resultId, int toolId,
                                          std::function<void(bool yes)> newAnswer) {
    answer = std::move(newAnswer);
    int ids[] = {itemId, resultId};
    const char* cells[] = {"Root/ContentGroup/MergePackageUnit1", "Root/ContentGroup/MergePackageUnit2"};
    for (size_t i = 0; i < 2; ++i)
        if (Node* cell = FindObj(cells[i]))
            cell->Require<MergePackageUnit>()->SetItemInfomation(RowOf(ids[i]), MergePackageUnit::Type::increasItem);
    const TableMergeItem* tool = RowOf(toolId);
    Node* icon = GetNode().FindDeep("Props");
    if (tool && icon) icon->Get<Image>()->SetSprite(MergeConfigManager::mergeIcon()->Find(tool->image));
}

void UIPopupMergeToolController::ClickUIMask() {
    if (canClickMask) Answer(false);
}

bool UIPopupMergeToolController::OnBack() {
    Answer(false);
    return true;
}

// Once, and when the window is gone: the board moves on.
void UIPopupMergeToolController::Answer(bool yes) {
    if (auto call = std::exchange(answer, {})) AnimCloseWindow([call, yes] { call(yes); });
}

static void OpenQuestion(std::string_view path, int itemId, int resultId, int toolId,
                         std::function<void(bool yes)> answer) {
    auto* opened = dynamic_cast<UIPopupMergeToolController*>(UIManager::Instance().OpenHomeWindow(path));
    if (!opened) return answer(false);
    opened->SetItems(itemId, resultId, toolId, std::move(answer));
}

void OpenToolWindow(Drop question, int itemId, int toolId, std::function<void(bool yes)> answer) {
    const TableMergeItem* row = RowOf(itemId);
    if (!row) return answer(false);
    struct Window {
        std::string_view path;
        int result;
    };
    Window window = question == Drop::AskRaise   ? Window{UINameConst::UIPopupMergeIncreaseLevel, row->next_level}
                    : question == Drop::AskSplit ? Window{UINameConst::UIPopupMergeInSplitLevel, row->pre_level}
                                                 : Window{UINameConst::UIPopupMergeCopy, itemId};
    OpenQuestion(window.path, itemId, window.result, toolId, std::move(answer));
}

void AskAboutItem(std::string_view window, int itemId, std::function<void(bool yes)> answer) {
    OpenQuestion(window, itemId, -1, -1, std::move(answer));
}

}
