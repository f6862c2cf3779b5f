#include "game/progress/ProgressWindows.h"

#include "game/progress/ProgressSummary.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/StorageManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void ProgressWindow::PrivateAwake() {
    BindClick(
        "Button", [this] { Pick(true); }, &Child(ServerSide));
    BindClick(
        "Button", [this] { Pick(false); }, &Child(LocalSide));
}

void ProgressWindow::OnOpen() {
    auto fill = [this](const char* path, const char* place, const ProgressSummary& progress) {
        Node& side = Child(path);
        side.Child<Text>("Diamonds/Textcontent/Text").SetText(Format("{0:N0}", progress.coins));
        side.Child<Text>("Star/Text").SetText(Utils::FormatNumber(progress.level));
        side.Child<Text>("Level").SetText(Localized("UI_common_text_LevelLabel") + Utils::FormatNumber(progress.level) +
                                          "  " + Localized(place));
        side.Child<Text>("Time").SetText(Utils::GetTimeStampDateString(progress.time, "yyyy-MM-dd HH:mm:ss"));
    };
    fill(ServerSide, "UI_choose_progress_on_server", ProgressSummary::Read(args.serverProfile.json));
    fill(LocalSide, "UI_choose_progress_on_device", ProgressSummary::OfThisDevice());
}

// ---- The choice

void UIPopupChooseProgressController::Open(const ServerProfile& profile) {
    UIManager::Close<UIPopupConfirmProgressController>();  // it may show an older copy
    UIManager::Open<UIPopupChooseProgressController>({profile});
}

bool UIPopupChooseProgressController::IsOpenWindow() {
    UIManager& windows = UIManager::Instance();
    return windows.GetOpenedWindowByPath(UINameConst::UIPopupChooseProgress) ||
           windows.GetOpenedWindowByPath(UINameConst::UINotice);
}

void UIPopupChooseProgressController::PrivateAwake() {
    ProgressWindow::PrivateAwake();
    isPlayDefaultAudio = false;
}

void UIPopupChooseProgressController::Pick(bool isServer) {
    if (UIManager::Open<UIPopupConfirmProgressController>({args.serverProfile, isServer})) CloseNow();
}

// ---- The confirmation

void UIPopupConfirmProgressController::OnOpen() {
    ProgressWindow::OnOpen();
    Child(ServerSide).SetActive(args.isPickedServerData);
    Child(LocalSide).SetActive(!args.isPickedServerData);
}

void UIPopupConfirmProgressController::Pick(bool isServer) {
    auto& storage = StorageManager::Instance();
    if (storage.IsInConflict()) storage.ResolveProfileConfict(args.serverProfile, isServer);
    if (!storage.IsInConflict()) return CloseNow();
    ChooseAgain();
    UIPopupHintTipsController::ShowTips(Localized("UI_choose_progress_unreadable"));
}

void UIPopupConfirmProgressController::ChooseAgain() {
    UIPopupChooseProgressController::Open(ServerProfile(args.serverProfile));
}

bool UIPopupConfirmProgressController::OnBack() {
    ChooseAgain();
    return true;
}

}
