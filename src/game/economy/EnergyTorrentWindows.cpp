#include "game/economy/EnergyTorrentWindows.h"

#include "common/view/ShieldButtonOnClick.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/merge/model/MergeEvent.h"
#include "platform/animation/Animator.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "services/view/PlayAnimation.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void UIPopupEnergyTorrentStartController::OnCloseWindow(bool) {
    if (!Presence::IsThere()) return;  // another save may be in play by now
    EnergyTorrentModel::Instance().RecordShowStart();
    if (SceneFsm::Current() == StatusType::Game)  // at home the lesson waits for the board
        GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnergyTorrent1);
}

void UIPopupEnergyTorrentMainController::PrivateAwake() {
    Node* toggle = BindClick("Root/Button", [this] {
        const bool wasOff = !EnergyTorrentModel::Instance().IsOpen();
        EnergyTorrentModel::Instance().SetOpenState();
        // The first lesson switches it on, and the second off again.
        GuideSubSystem::Instance().FinishCurrent(wasOff ? GuideTargetType::EnergyTorrent2
                                                        : GuideTargetType::EnergyTorrent3);
    });
    CommonUtils::SetShieldButUnEnable(toggle);
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Listen({this, &UIPopupEnergyTorrentMainController::Refresh});
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::EnergyTorrent2, toggle, {.topLayers = {toggle}});
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::EnergyTorrent3, toggle, {.topLayers = {toggle}});
}

void UIPopupEnergyTorrentMainController::OnOpen() {
    wasOpen = EnergyTorrentModel::Instance().IsOpen();
    Refresh();
    if (!wasOpen) GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnergyTorrent2);
}

void UIPopupEnergyTorrentMainController::Refresh() {
    bool isOpen = EnergyTorrentModel::Instance().IsOpen();
    Child("Root/Picture/Shine").SetActive(isOpen);
    Child<Text>("Root/Button/Text").SetText(Localized(isOpen ? "ui_energy_frenzy_off" : "ui_energy_frenzy_on"));
}

void UIPopupEnergyTorrentMainController::OnCloseWindow(bool) {
    if (EnergyTorrentModel::Instance().IsOpen() != wasOpen) UIEnergyTorrentTipsController::ShowTips();
}

void UIEnergyTorrentTipsController::PrivateAwake() {
    isPlayDefaultAudio = false;
    SceneHooks::Instance().boardClosed.Add({this, [this] { CloseNow(); }});
}

void UIEnergyTorrentTipsController::ShowTips() {
    constexpr double stay = 1;  // seconds
    const EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    Show(energy.IsOpen() ? Localized("ui_energy_frenzy_open_tips", energy.GetMultiply())
                         : Localized("ui_energy_frenzy_close_tips"),
         stay);
}

void UIEnergyTorrentTipsController::Show(const std::string& text, double stay) {
    if (auto* shown = UIManager::Opened<UIEnergyTorrentTipsController>()) shown->CloseNow();
    auto* tip = UIManager::Open<UIEnergyTorrentTipsController>();
    if (!tip) return;
    auto fade = [tip] {
        XUtility::PlayAnimation(tip->GetNode().Get<Animator>(), "disappear", {tip, [tip] { tip->CloseNow(); }});
    };
    tip->PlayAnim(text, {tip, [tip, stay, fade] { After(tip, stay, fade); }});
}

void UIEnergyTorrentTipsController::PlayAnim(const std::string& content, Callback<> endCall) {
    Child<Text>("Root/Text").SetText(content);
    XUtility::PlayAnimation(GetNode().Get<Animator>(), "appear", std::move(endCall));
}

}
