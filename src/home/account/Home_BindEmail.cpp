#include "home/account/Home_BindEmail.h"

#include "home/account/UIPopupBindEmailController.h"
#include "platform/time/Timers.h"

namespace Game {

void Home_BindEmail::OnCreate() {
    Aux_ItemBase::OnCreate();
    UpdateUI();
    Every(this, "UpdateUI", 1, 1, [this] { UpdateUI(); });
}

void Home_BindEmail::UpdateUI() {
    GetNode().SetActive(UIPopupBindEmailController::CanShowBindEmailButton());
}

void Home_BindEmail::OnButtonClick() {
    if (UIManager::Open<UIPopupBindEmailController>()) UIPopupBindEmailController::NoteSeenToday();
}

}
