#include "program/login/DeleteArchiveWindows.h"

#include <utility>

#include "platform/core/Random.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/Text.h"
#include "program/login/AccountDeletion.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"

namespace Game {

namespace {

constexpr const char *ConfirmDeletion = "Root/ConfirmButton", *CancelDeletion = "Root/CancellationButton",
                     *CodeField = "Root/InputField";

// `locked` begins the names of the locked look's nodes.
void ShowConfirmButton(Node& button, const std::string& locked, bool isUnlocked, const std::string& text) {
    button.Child<Button>("").SetInteractable(isUnlocked);
    for (const char* part : {"BG", "Text"}) {
        button.Child(std::string("Red") + part).SetActive(isUnlocked);
        button.Child(locked + part).SetActive(!isUnlocked);
    }
    button.Child<Text>(isUnlocked ? "RedText" : locked + "Text").SetText(text);
}

}

void UIPopupDeleteArchive1Controller::PrivateAwake() {
    BindClick(CancelDeletion, [this] { AnimCloseWindow(); });
    BindClick(ConfirmDeletion, [this] { AnimCloseWindow([] { UIManager::Open<UIPopupDeleteArchive2Controller>(); }); });
    Every(this, "countdown", 1, 1, [this] { CountDown(); });
}

void UIPopupDeleteArchive1Controller::CountDown() {
    if (secondsToWait < 1) return;
    bool isUnlocked = --secondsToWait < 1;
    std::string yes = Localized("UI_button_yes");
    ShowConfirmButton(Child(ConfirmDeletion), "Gray", isUnlocked,
                      isUnlocked ? yes : Format("{0}({1}s)", yes, secondsToWait));
}

void UIPopupDeleteArchive2Controller::PrivateAwake() {
    BindClick(CancelDeletion, [this] { AnimCloseWindow(); });
    BindClick(ConfirmDeletion, [this] {
        if (isWaiting || Child<InputField>(CodeField).Value() != std::to_string(random)) return;
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ACCOUNT_DELETE);
        isWaiting = AccountDeletion::Instance().Begin();
        isWaiting ? UpdateState() : OnRefused();
    });
    Child<InputField>(CodeField).changed.Add({this, [this](const std::string&) { UpdateState(); }});
    Child(CodeField).Child<Text>("Placeholder").SetText(Localized("ui_delete_account_desc3"));
    AccountDeletion::Instance().refused.Add({this, [this] {
                                                 if (isWaiting) OnRefused();
                                             }});
}

void UIPopupDeleteArchive2Controller::OnRefused() {
    isWaiting = false;
    UpdateState();
    UIPopupHintTipsController::ShowNoConnection();
}

void UIPopupDeleteArchive2Controller::OnOpen() {
    random = Random::Shared().Int(1000, 9999);
    UpdateState();
}

void UIPopupDeleteArchive2Controller::UpdateState() {
    const bool matches = Child<InputField>(CodeField).Value() == std::to_string(random);
    ShowConfirmButton(Child(ConfirmDeletion), "Grey", matches && !isWaiting, Localized("UI_button_yes"));
    Child<Text>("Root/Text")
        .SetText(isWaiting ? Localized("ui_delete_account_wait")
                           : Format(Localized("ui_delete_account_desc2"), random));
}

void UIPopupDeleteArchive2Controller::AnimCloseWindow(Callback<> closeCall, CloseMode mode) {
    AccountDeletion::Instance().GiveUp();
    Window::AnimCloseWindow(std::move(closeCall), mode);
}

void UIPopupDeleteArchive2Controller::OnCloseWindow(bool /*destroy*/) {
    AccountDeletion::Instance().GiveUp();
}

}
