#include "game/economy/EnergyTorrentWindows.h"

#include "game/economy/EnergyTorrentModel.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/guide/GuideSubSystem.h"

namespace Game {

void UIPopupEnergyTorrentStartController::OnCloseWindow(bool) {
    EnergyTorrentModel::Instance().RecordShowStart();
}

void UIPopupEnergyTorrentMainController::PrivateAwake() {
    BindClick("Root/Button", [this] {
        EnergyTorrentModel::Instance().SetOpenState();
        Refresh();
        GuideSubSystem::Instance().FinishCurrent(GuideTargetType::EnergyTorrent2);
    });
    Node* toggle = &Child("Root/Button");
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::EnergyTorrent2, toggle, {.topLayers = {toggle}});
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::EnergyTorrent3, toggle);
}

void UIPopupEnergyTorrentMainController::OnOpen() {
    wasOpen = EnergyTorrentModel::Instance().IsOpen();
    Refresh();
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnergyTorrent2);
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
