// Turns what the SDK announces into notices and changes of scene.
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "platform/core/Log.h"
#include "platform/time/Durations.h"
#include "plugins/SDKManagerPack.h"
#include "program/loading/LoadingController.h"
#include "sdk/account/AccountManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/core/SingleActionManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// Runs at the end of the frame, after a return to the login. Models must not go on with what they knew of the player.
Routine ChangePlayer(bool tellsPlayer) {
    co_await EndOfFrame();
    UIManager::Instance().CloseWindow(UINameConst::MergeMain, CloseMode::Destroy);
    MyGame::Instance().NotifyPlayerChanged();
    const LoadingController* loading = LoadingController::Get();
    if (!loading || !loading->WillLoadModels()) MyGame::Instance().Load(LoadStep::NewPlayer, LoadStep::OtherModels);
    if (!tellsPlayer) co_return;
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_profile_force_use_server_profile_desc"),
                                          .HasCloseButton = false,
                                          .IsLockSystemBack = true,
                                          .IsHighSortingOrder = true});
}

// A running game returns to the login at once, because its views would write the old state into the new save.
void OnProfileReplaced(const ProfileReplacedEvent& event) {
    Log::Info("profile replaced by server");
    SceneFsm& fsm = *SceneFsm::Get();
    bool wasPlaying = Presence::IsThere();
    Presence::Instance().End();
    fsm.ClientInited = false;
    if (wasPlaying) {
        LocalizationManager::Instance().MatchLanguage();  // the login window comes at once
        fsm.BackToLogin();
    }
    Start(&fsm, ChangePlayer(wasPlaying && !event.clear));
}

// Whoever stands at the login window signs in again anyway.
void OnLoginOnOtherDevice(const AccountLoginOtherDeviceEvent&) {
    if (!Presence::IsThere()) return;
    AccountManager::Instance().WaitForPlayer();
    CommonUtils::TellInTurn({.DescString = Localized("UI_errmsg_duplicate_login_native"),
                             .OKCallback = {SceneFsm::Get(), &SceneFsm::BackToLogin},
                             .OKButtonText = Localized("question_sign_in"),
                             .HasCloseButton = false});
}

// A full disk fails one file after another, and again every few minutes. The player must still be able to play. Loading
// asks by itself what to do.
void OnDiskFull(const DiskFullEvent&) {
    constexpr int silence = 30 * MinuteMs;
    if (LoadingController::Get()) return;
    SingleActionManager::ExecuteOnceInFreezeTime("the disk is full", silence, [] {
        CommonUtils::TellInTurn({.DescString = Localized("UI_storagefull_notice_text")});
    });
}

void OnDownloadStage(const DownloadFileEvent& event) {
    if (event.stage == "DiskFullException") OnDiskFull({});
}

void OnConfirmWindow(const ConfirmWindowEvent& event) {
    const std::string& text = event.descString;
    CommonUtils::TellInTurn({.DescString = text.starts_with("&key.") ? Localized(text) : text});
}

}

void AddSDKEventsHandler(Feature&) {
    EventManager::Subscribe<ProfileReplacedEvent>(&OnProfileReplaced);
    EventManager::Subscribe<AccountLoginOtherDeviceEvent>(&OnLoginOnOtherDevice);
    EventManager::Subscribe<DownloadFileEvent>(&OnDownloadStage);
    EventManager::Subscribe<DiskFullEvent>(&OnDiskFull);
    EventManager::Subscribe<AssetCheckClearEvent>(
        [](const AssetCheckClearEvent&) { SDKManagerPack::Instance().Release(); });
    EventManager::Subscribe<AdjustIdUpdatedEvent>(
        [](const AdjustIdUpdatedEvent&) { Log::Info("the attribution id was updated"); });
    EventManager::Subscribe<ConfirmWindowEvent>(&OnConfirmWindow);
}

}
