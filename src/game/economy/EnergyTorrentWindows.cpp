#include "game/economy/EnergyTorrentWindows.h"

#include "game/economy/EnergyTorrentModel.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIPopupEnergyTorrentStartController::PrivateAwake() {
    BindClick("Root/ButtonNew", [this](Node&) { AnimCloseWindow(); });
}

void UIPopupEnergyTorrentStartController::OnCloseWindow(bool) {
    EnergyTorrentModel::Instance().RecordShowStart();
}

void UIPopupEnergyTorrentMainController::PrivateAwake() {
    BindClick("Root/BgPopupBoand/CloseButton", [this](Node&) { AnimCloseWindow(); });
    BindClick("Root/Button", [this](Node&) {
        EnergyTorrentModel::Instance().SetOpenState();
        Refresh();
    });
}

void UIPopupEnergyTorrentMainController::OnOpenWindow(const Value::List&) {
    wasOpen = EnergyTorrentModel::Instance().IsOpen();
    Refresh();
}

void UIPopupEnergyTorrentMainController::Refresh() {
    bool isOpen = EnergyTorrentModel::Instance().IsOpen();
    GetItem("Root/Picture/Shine")->SetActive(isOpen);
    GetItem<Text>("Root/Button/Text")->SetText(Localized(isOpen ? "ui_energy_frenzy_off" : "ui_energy_frenzy_on"));
}

void UIPopupEnergyTorrentMainController::OnCloseWindow(bool) {
    if (EnergyTorrentModel::Instance().IsOpen() != wasOpen) EnergyTorrentModel::ShowTips();
}

}
