#include "game/merge/popups/UIPopupOneOutOfThreeController.h"

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/rules/Collecting.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIPopupOneOutOfThreeController::PrivateAwake() {
    BindClick("Root/Frame/Button", [this] { Claim(); });
    for (Node* slot : Child("Root/Frame/Items").Children()) slots.push_back(slot);
}

void UIPopupOneOutOfThreeController::OnOpen() {
    const TableMergeItem* row = RowOf(args.itemId);
    const auto* contents = row ? Config::GameConfigManager::GetChoiceChest(row->id) : nullptr;
    if (!contents || slots.empty()) return;
    box = MergeManager::Instance().GetBoardItem(args.cell, args.board);
    choices = contents->item;
    Child<Text>("Root/Frame/Title").SetText(Localized(row->name_key));
    Child<Image>("Root/Box").SetSprite(UserData::GetResourceIcon(row->id));
    Child<Text>("Root/Frame/Choose").SetText(box ? Localized("ui_choice_text") : Localized(row->item_des));
    // A longer row shrinks to the width of three.
    constexpr float usual = 3;
    while (slots.size() < choices.size()) {
        slots.push_back(Node::Copy(*slots.front()));
        slots.back()->SetParent(slots.front()->Parent());
        slots.back()->SetName("Item" + std::to_string(slots.size()));
    }
    Child("Root/Frame/Items").SetLocalScale(usual / static_cast<float>(slots.size()));
    for (size_t i = 0; i < slots.size(); ++i) {
        bool isUsed = i < choices.size();
        slots[i]->SetActive(isUsed);
        if (!isUsed) continue;
        ShowPrize(*slots[i], {choices[i], 1}, {.info = box ? PrizeInfo::Nothing : PrizeInfo::Chances});
        slots[i]->Child<Button>("").SetInteractable(box != nullptr);
        slots[i]->Child<Button>("").clicked.Add({this, [this, i] { Choose(i); }});
    }
}

void UIPopupOneOutOfThreeController::Choose(size_t choice) {
    chosen = choice;
    for (size_t i = 0; i < slots.size(); ++i) slots[i]->Child("Select").SetActive(i == choice);
    Child("Root/Frame/Choose").SetActive(false);
    Child("Root/Frame/Button").SetActive(true);
    if (MergeMainController* screen = MergeMainController::Get()) screen->RevealRewardButton();  // where it will fly to
}

// The box may have gone from its cell meanwhile, or was opened already.
void UIPopupOneOutOfThreeController::Claim() {
    if (chosen >= choices.size()) return;
    if (BoardRules::OpenChoiceBox(args.board, args.cell, box, choices[chosen])) {
        MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({.board = args.board});  // the bar shows nothing
        FlyObjectManager::Instance().FlyToItemTarget({choices[chosen], 1}, slots[chosen]->Position(),
                                                     {.time = 1, .srcScale = 2, .destScale = 1});
    }
    box = nullptr;
    AnimCloseWindow();
}

}
