#include "home/window/Main_HomeController.h"

#include "game/rewards/CurrencyGroupManager.h"
#include "home/settings/UIPopupSetController.h"
#include "home/window/UIHomeMainController.h"
#include "platform/widgets/Button.h"

namespace Game {

void Main_HomeController::OnCreate() {
    CurrencyGroupManager::Instance().Show();
    Child<Button>("TopGroup/Layout/ButtonSet").clicked.Add([] { UIManager::Open<UIPopupSetController>(); });
}

void Main_HomeController::Show() {
    UIHomeMainController::UpdateAuixControllers();
    GetNode().SetActive(true);
}

}
