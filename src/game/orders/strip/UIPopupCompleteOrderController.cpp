#include "game/orders/strip/UIPopupCompleteOrderController.h"

#include "game/economy/UserData.h"
#include "platform/widgets/Image.h"
#include "ui/windows/UIManager.h"

namespace Game {

void UIPopupCompleteOrderController::ShowEnsurePopup(std::vector<int> items, Callback<> confirmed) {
    UIManager::Open<UIPopupCompleteOrderController>({std::move(items), std::move(confirmed)});
}

void UIPopupCompleteOrderController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonBreak", [this] { AnimCloseWindow(); });
    BindClick("Root/ButtonGroup/ButtonCancel", [this] { AnimCloseWindow(args.confirmed); });  // the green one
}

void UIPopupCompleteOrderController::OnOpen() {
    Node& row = Child("Root/Content");
    while (row.ChildCount() > 1) row.Children().back()->DestroyNow();  // the first child is the template
    for (int id : args.items) {
        Node* cell = Node::Copy(row.Child("Item"), &row);
        cell->SetActive(true);
        cell->Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(id));
    }
}

}
