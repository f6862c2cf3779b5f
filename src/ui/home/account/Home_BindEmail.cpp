#include "ui/home/account/Home_BindEmail.h"

#include "events/core/slots/HomeSlots.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/home/account/UIPopupBindEmailController.h"

namespace Game {

void Home_BindEmail::OnCreate() {
    Aux_ItemBase::OnCreate();
    Child<Text>("FreeTag/Text").SetText(Localized("ui_bind_email_entry"));
    UpdateUI();
    Every(this, "UpdateUI", 1, 1, [this] { UpdateUI(); });
}

void Home_BindEmail::UpdateUI() {
    GetNode().SetActive(UIPopupBindEmailController::CanShowBindEmailButton());
}

void Home_BindEmail::OnButtonClick() {
    Aux_ItemBase::OnButtonClick();
    UIManager::Open<UIPopupBindEmailController>();
}

bool DynamicEntry_BindEmail::CanCreateEntry() {
    return UIPopupBindEmailController::CanShowBindEmailButton();
}

void DynamicEntry_BindEmail::Watch() {
    constexpr double period = 2;
    CancelAllEvery(this);
    Every(this, Key, 0, period, [this] { CreateIfDue(); });
}

void DynamicEntry_BindEmail::CreateIfDue() {
    Node* sideBar = HomeSlots::Get().Parent(HomeSlots::Slot::Right);
    if (icon || !sideBar || !CanCreateEntry()) return;
    Node* node = Views::TryCreate(_entryPath, sideBar);
    if (!node) return;
    node->SetName(Key);
    icon = node->Attach<Home_BindEmail>();
}

}
