#include "game/progress/ProgressWindows.h"

#include "game/progress/ProgressSummary.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/StorageManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void ProgressWindow::PrivateAwake() {
    BindClick(
        "Button", [this](Node&) { Pick(true); }, GetItem(ServerSide));
    BindClick(
        "Button", [this](Node&) { Pick(false); }, GetItem(LocalSide));
}

void ProgressWindow::SetData(const ServerProfile& profile) {
    serverProfile = profile;
    auto fill = [this](const char* path, const char* place, const ProgressSummary& progress) {
        Node* side = GetItem(path);
        GetItem<Text>("Diamonds/Textcontent/Text", side)->SetText(Format("{0:N0}", progress.coins));
        GetItem<Text>("Level", side)
            ->SetText(Localized("UI_common_text_LevelLabel") + std::to_string(progress.level) + "  " +
                      Localized(place));
        GetItem<Text>("Time", side)->SetText(Utils::GetTimeStampDateString(progress.time, "yyyy-MM-dd HH:mm:ss"));
    };
    fill(ServerSide, "UI_choose_progress_on_server", ProgressSummary::Read(profile.json));
    fill(LocalSide, "UI_choose_progress_on_device", ProgressSummary::OfThisDevice());
}

// ---- The choice

void UIPopupChooseProgressController::Open(const ServerProfile& profile) {
    UIManager::Instance().CloseWindow(UINameConst::UIPopupConfirmProgress, true);  // it may show an older copy
    UIWindow* window = UIManager::Instance().OpenWindow(UINameConst::UIPopupChooseProgress);
    if (auto* chooser = dynamic_cast<UIPopupChooseProgressController*>(window)) chooser->SetData(profile);
}

void UIPopupChooseProgressController::PrivateAwake() {
    ProgressWindow::PrivateAwake();
    isPlayDefaultAudio = false;
    IsOpenWindow = true;
}

void UIPopupChooseProgressController::Pick(bool isServer) {
    UIWindow* window = UIManager::Instance().OpenWindow(UINameConst::UIPopupConfirmProgress);
    auto* confirmation = dynamic_cast<UIPopupConfirmProgressController*>(window);
    if (!confirmation) return;
    confirmation->SetData(serverProfile, isServer);
    CloseWindowWithinUIMgr(true);
}

// ---- The confirmation

void UIPopupConfirmProgressController::PrivateAwake() {
    ProgressWindow::PrivateAwake();
    BindClick("ChooseProgress/BgPopupBoandBig/ButtonClose", [this](Node&) { ChooseAgain(); });
}

void UIPopupConfirmProgressController::SetData(const ServerProfile& profile, bool isPickedServerData) {
    ProgressWindow::SetData(profile);
    GetItem(ServerSide)->SetActive(isPickedServerData);
    GetItem(LocalSide)->SetActive(!isPickedServerData);
}

void UIPopupConfirmProgressController::Pick(bool isServer) {
    auto& storage = StorageManager::Instance();
    if (storage.IsInConflict()) storage.ResolveProfileConfict(serverProfile, isServer);
    if (!storage.IsInConflict()) return CloseWindowWithinUIMgr(true);
    ChooseAgain();
    UIPopupHintTipsController::ShowTips(Localized("UI_choose_progress_unreadable"));
}

void UIPopupConfirmProgressController::ChooseAgain() {
    UIPopupChooseProgressController::Open(ServerProfile(serverProfile));
}

bool UIPopupConfirmProgressController::OnBack() {
    ChooseAgain();
    return true;
}

}
