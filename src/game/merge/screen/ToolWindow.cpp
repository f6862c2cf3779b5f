#include "game/merge/screen/ToolWindow.h"

#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/rules/Drop.h"
#include "platform/core/Format.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void UIPopupMergeToolController::PrivateAwake() {
    BindClick("Root/ContentGroup/ButtonGroup/ButtonNew", [this] { Answer(true); });
    BindClick("Root/ContentGroup/ButtonGroup/ButtonReturn", [this] { Answer(false); });
}

void UIPopupMergeToolController::OnOpen() {
    isAnswered = false;
    int ids[] = {args.itemId, args.resultId};
    const char* cells[] = {"Root/ContentGroup/MergePackageUnit1", "Root/ContentGroup/MergePackageUnit2"};
    for (size_t i = 0; i < 2; ++i)
        if (Node* cell = FindObj(cells[i]))
            cell->Require<MergePackageUnit>()->SetItemInfomation(RowOf(ids[i]), args.cell);
    if (Node* result = FindObj(cells[1])) {
        result->Child("TagGroup").SetActive(args.resultCount > 1);
        result->Child<Text>("TagGroup/Text").SetText(Format("x{0}", args.resultCount));
    }
    if (!args.text.empty()) Child<Text>("Root/ContentGroup/Text").SetText(args.text);
    if (!args.yes.empty()) Child<Text>("Root/ContentGroup/ButtonGroup/ButtonNew/Text").SetText(args.yes);
    const TableMergeItem* tool = RowOf(args.toolId);
    Node* icon = GetNode().FindDeep("Props");
    if (tool && icon) icon->Child<Image>("").SetSprite(MergeConfigManager::mergeIcon(tool->image));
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
    if (!std::exchange(isAnswered, true)) AnimCloseWindow({this, [this, yes] { args.answer(yes); }});
}

static void OpenQuestion(std::string_view path, const ItemQuestion& question) {
    if (!UIManager::OpenAt<UIPopupMergeToolController>(path, question)) question.answer(false);
}

void OpenToolWindow(Drop question, int itemId, int toolId, Callback<bool /*yes*/> answer) {
    const TableMergeItem* row = RowOf(itemId);
    if (!row) return answer(false);
    struct Choice {
        std::string_view path;
        int result;
    };
    Choice window = question == Drop::AskRaise   ? Choice{UINameConst::UIPopupMergeIncreaseLevel, row->next_level}
                    : question == Drop::AskSplit ? Choice{UINameConst::UIPopupMergeInSplitLevel, row->pre_level}
                                                 : Choice{UINameConst::UIPopupMergeCopy, itemId};
    OpenQuestion(window.path, {.itemId = itemId,
                               .resultId = window.result,
                               .resultCount = question == Drop::AskRaise ? 1 : 2,
                               .toolId = toolId,
                               .answer = std::move(answer)});
}

void AskAboutItem(std::string_view window, int itemId, Callback<bool /*yes*/> answer) {
    const TableMergeItem* row = RowOf(itemId);
    std::string text, yes;
    if (row && window == UINameConst::UIPopupMergeWarning) {
        const bool isPaid = row->sold_gold > 0;
        text = isPaid ? Format(Localized("UI_sell_price_text"), int(row->sold_gold)) : Localized("UI_bin_text");
        yes = Localized(isPaid ? "button_sell" : "question_give");
    }
    using enum MergePackageUnitType;
    OpenQuestion(window, {.itemId = itemId,
                          .cell = window == UINameConst::UIPopupMergeWarning ? warning : increasItem,
                          .text = std::move(text),
                          .yes = std::move(yes),
                          .answer = std::move(answer)});
}

}
