#include "program/login/DeleteArchiveWindows.h"

#include "ads/groups/hub/ConfigHubManager.h"
#include "framework/Presence.h"
#include "platform/App.h"
#include "platform/core/Random.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/Text.h"
#include "protocol/EventNames.h"
#include "protocol/account.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageManager.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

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

void ForgetAccountAndQuit(const Protocol::SDeleteAccount&) {
    Presence::Instance().End();
    StorageManager::Instance().Clear();
    if (StorageManager::Instance().SaveAndWait()) SaveFile::RemoveEarlierSaves(Files::DataFolder());
    ConfigHubManager::Instance().ForgetGroups();
    Preferences::Delete("RunOnce");
    AccountManager::Instance().Clear();
    App::RequestQuit();
}

void RequestDeletion() {
    Protocol::CDeleteAccount request;
    request.set_confirm(true);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ACCOUNT_DELETE);
    APIManager::Instance().Send<Protocol::CDeleteAccount, Protocol::SDeleteAccount>(request, &ForgetAccountAndQuit);
}

}

void UIPopupDeleteArchive1Controller::PrivateAwake() {
    BindClick(CancelDeletion, [this] { AnimCloseWindow(); });
    BindClick(ConfirmDeletion, [this] { AnimCloseWindow([] { UIManager::Open<UIPopupDeleteArchive2Controller>(); }); });
    Every(this, "countdown", 1, 1, [this] { CountDown(); });
}

void UIPopupDeleteArchive1Controller::CountDown() {
    if (CanClickTime < 1) return;
    bool isUnlocked = --CanClickTime < 1;
    std::string yes = Localized("UI_button_yes");
    ShowConfirmButton(Child(ConfirmDeletion), "Gray", isUnlocked,
                      isUnlocked ? yes : Format("{0}({1}s)", yes, CanClickTime));
}

void UIPopupDeleteArchive2Controller::PrivateAwake() {
    BindClick(CancelDeletion, [this] { AnimCloseWindow(); });
    BindClick(ConfirmDeletion, [this] {
        if (Child<InputField>(CodeField).Value() == std::to_string(random)) RequestDeletion();
    });
    Child<InputField>(CodeField).changed.Add({this, [this](const std::string&) { UpdateState(); }});
    Child(CodeField).Child<Text>("Placeholder").SetText(Localized("ui_delete_account_desc3"));
}

void UIPopupDeleteArchive2Controller::OnOpen() {
    random = Random::Shared().Int(1000, 9999);
    Child<Text>("Root/Text").SetText(Format(Localized("ui_delete_account_desc2"), random));
    UpdateState();
}

void UIPopupDeleteArchive2Controller::UpdateState() {
    bool matches = Child<InputField>(CodeField).Value() == std::to_string(random);
    ShowConfirmButton(Child(ConfirmDeletion), "Grey", matches, Localized("UI_button_yes"));
}

}
