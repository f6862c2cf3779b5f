#include "game/economy/EnergyTorrentWindows.h"

#include "game/economy/EnergyTorrentModel.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIPopupEnergyTorrentStartController::OnCloseWindow(bool) {
    EnergyTorrentModel::Instance().RecordShowStart();
}

void UIPopupEnergyTorrentMainController::PrivateAwake() {
    BindClick("Root/Button", [this] {
        EnergyTorrentModel::Instance().SetOpenState();
        Refresh();
    });
}

void UIPopupEnergyTorrentMainController::OnOpen() {
    wasOpen = EnergyTorrentModel::Instance().IsOpen();
    Refresh();
}

void UIPopupEnergyTorrentMainController::Refresh() {
    bool isOpen = EnergyTorrentModel::Instance().IsOpen();
    Child("Root/Picture/Shine").SetActive(isOpen);
    Child<Text>("Root/Button/Text").SetText(Localized(isOpen ? "ui_energy_frenzy_off" : "ui_energy_frenzy_on"));
}

void UIPopupEnergyTorrentMainController::OnCloseWindow(bool) {
    if (EnergyTorrentModel::Instance().IsOpen() != wasOpen) EnergyTorrentModel::ShowTips();
}

}
