#include "ui/home/window/Main_HomeController.h"

#include "game/rewards/CurrencyGroupManager.h"
#include "platform/widgets/Button.h"
#include "services/audio/AudioManager.h"
#include "ui/home/settings/UIPopupSetController.h"
#include "ui/home/window/UIHomeMainController.h"

namespace Game {

void Main_HomeController::OnCreate() {
    CurrencyGroupManager::Instance().Show();
    Child<Button>("TopGroup/Layout/ButtonSet").clicked.Add([] {
        AudioManager::PlaySound("sfx_button_m");
        UIManager::Open<UIPopupSetController>();
    });
}

void Main_HomeController::Show() {
    UIHomeMainController::UpdateAuixControllers();
    GetNode().SetActive(true);
}

}
