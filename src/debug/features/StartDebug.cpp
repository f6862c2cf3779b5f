// Lets scripts pass the start quickly, move between home and board, and watch the loading screen.
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptHooks.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "platform/data/JsonValue.h"
#include "platform/data/Preferences.h"
#include "platform/input/Input.h"
#include "program/loading/LoadingController.h"
#include "program/login/UILoginController.h"
#include "sdk/asset/ResourceUpdate.h"
#include "sdk/storage/records/Decoration.h"
#include "sdk/storage/records/Home.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/privacy/PrivacyPolicyController.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// A new player's home opens without the van and without the tutorial that follows it.
void SkipOpening() {
    DecoManager::GetStorageWorld(DecoManager::CurrentWorldId())->isPlayAni = true;
    if (!SavedHome().isFirstLogin) GuideSubSystem::Instance().IsTriggerGuide = false;
}

// Gives consent ahead, presses the login window's play button and skips the opening.
bool PassStart() {
    if (SceneFsm::Get()->ClientLogin) return true;
    Preferences::SetInt("GDPR", 1);
    if (auto* consent = UIManager::Opened<PrivacyPolicyController>()) consent->Agree();
    auto* login = UIManager::Opened<UILoginController>();
    if (login && login->IsInFront()) login->LogIn();
    if (SceneFsm::Current() == StatusType::LoadWorld || SceneFsm::Current() == StatusType::LoadRoom) SkipOpening();
    return false;
}

bool SkipBagHelp() {
    constexpr int helpWasShown = 2;
    SavedHome().bagHelpLevel = helpWasShown;
    return true;
}

bool ClosePopUps() {
    return !UIManager::Instance().Back();
}

bool LeaveHome() {
    if (SceneFsm::IsAtHome() && !Input::IsLocked()) SceneFsm::Get()->TransitionGame(/*isMain=*/true);
    return SceneFsm::Current() == StatusType::Game;
}

}

void AddStartDebug(Feature& feature) {
    SceneHooks::Instance().homeEntered.Add(HomeStep::Other, [] { GuideSubSystem::Instance().IsTriggerGuide = true; });
    feature.Add(BoardShortcut{BoardShortcut::Order::Login, PassStart});
    feature.Add(BoardShortcut{BoardShortcut::Order::Tutorial, SkipBagHelp});
    feature.Add(BoardShortcut{BoardShortcut::Order::PopUps, ClosePopUps});
    feature.Add(BoardShortcut{BoardShortcut::Order::Screen, LeaveHome});
    feature.Add(StayingWindow{UINameConst::UIMainHome});

    // The percentage on the loading screen, or -1 while it is hidden.
    feature.ScriptKey("loading", [] {
        return LoadingController::Get() ? double(LoadingController::Get()->DisplayProgress()) : -1.0;
    });
    feature.Option({.name = "logout", .label = "Return to the login"}, [] { SceneFsm::Get()->BackToLogin(); });
    // As the settings do it.
    feature.Option({.name = "language", .label = "Choose a language and return to the login"},
                   [](const std::string& code) {
                       if (LocalizationManager::GetLocal(code) != code)
                           throw std::runtime_error("there is no language " + code);
                       if (LocalizationManager::Instance().SetCurrentLocale(code)) SceneFsm::Get()->BackToLogin();
                   });
    feature.Option({.name = "skip-downloads", .label = "Download nothing while loading"},
                   [](bool isOn) { ResourceUpdate::Instance().skipsDownloads = isOn; });
}

}
