// The steps of loading that bring the resources up to date, and what the player can do when that fails.
#include "common/events/EventEnum.h"
#include "config/MissingTables.h"
#include "framework/MyGame.h"
#include "framework/SceneHooks.h"
#include "platform/assets/Assets.h"
#include "platform/views/Views.h"
#include "program/loading/LoadingController.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/ResourceUpdate.h"
#include "sdk/asset/VersionManager.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

bool IsOffline() {
    return !APIManager::Instance().HasNetwork() || VersionManager::Instance().OfflineMode();
}

// Returns whether a table that is missing may stand in the shipped file, since the download has been refused.
bool RefuseDownloadsWithoutTables() {
    bool isRefused = false;
    for (const std::string& path : Config::MissingTables::Instance().paths) isRefused |= Assets::RefuseDownload(path);
    return isRefused;
}

bool HasNeededTables() {
    do {
        MyGame::Instance().Load(LoadStep::RoomTables, LoadStep::MergeTables);
        MyGame::Instance().Load(LoadStep::OrderTables, LoadStep::DecorationTables);
    } while (RefuseDownloadsWithoutTables());
    return Config::MissingTables::Instance().paths.empty();
}

bool CanOfflineEnterNextScene() {
    const RoomScene* rooms = RoomScene::Find();
    return HasNeededTables() && (!rooms || rooms->IsLastRoomOnDevice());
}

// The shared styles and the texts were read before their files changed.
void ReadSharedFilesAgain() {
    Views::Begin();
    LocaleConfigManager::Instance().InitConfigs(/*isClear=*/true);
}

}

void LoadingController::PatchVersionAfterOverLayInstall() {
    VersionManager& versions = VersionManager::Instance();
    if (!versions.IsNeedPatchVersionAfterOverLayInstall()) return;
    bool isFirstInstall = versions.IsFirstInstall();
    if (isFirstInstall) versions.StartProtect();
    versions.PatchVersionAfterOverLayInstall();
    if (!isFirstInstall) Views::Begin();
}

Routine LoadingController::CheckNextSceneResourceVersion() {
    using Result = ResourceUpdate::Result;
    constexpr float begin = 20, end = 80;
    ResourceUpdate& update = ResourceUpdate::Instance();
    TaskSource<Result> outcome;
    update.Run({this, [outcome](Result result) { outcome.Complete(result); }});
    while (!outcome.IsDone()) {
        if (std::optional<float> share = update.Progress()) toProgress = begin + *share * (end - begin);
        co_await EndOfFrame();
    }

    Result result = co_await outcome.GetTask();
    const bool isCutOff = result == Result::Silent || IsOffline();
    if (result != Result::Current && result != Result::NoList) ReadSharedFilesAgain();
    if (result == Result::NoList || result == Result::Failed || (isCutOff && !CanOfflineEnterNextScene()))
        co_await AskForRetry();
    if (result == Result::Current) EventEnum::SPEED_UP_LOADING_ANIMATION.Post();
    loadResEnd = true;
}

// Runs before anything works with them. What the player owns must not meet empty tables.
Routine LoadingController::RequireTables() {
    if (HasNeededTables()) co_return;
    for (const std::string& path : Config::MissingTables::Instance().paths)
        Log::Error("The game cannot begin without the table {0}", path);
    co_await AskForRetry();
}

Routine LoadingController::AskForRetry() {
    TipNetworkError();
    for (;;) co_await EndOfFrame();
}

void LoadingController::TipNetworkError() {
    DownloadManager::Instance().AbortAllDownloadTask();
    if (!errorRoutine.IsRunning()) errorRoutine = Start(this, AskAboutNetworkError());
}

// Another notice is read first. The routine lasts as long as the question.
Routine LoadingController::AskAboutNetworkError() {
    auto isNoticeOpen = [] { return UIManager::Instance().GetOpenedWindowByPath(UINameConst::UINotice) != nullptr; };
    while (isNoticeOpen()) co_await NextFrame();

    const bool isDiskFull = FilePathTools::IsDiskFull();
    std::string text = Localized(isDiskFull ? "UI_storagefull_notice_text" : "UI_download_resources_error");
    const bool canPlay = CanOfflineEnterNextScene();
    if (canPlay) text += " " + Localized("UI_download_offline_hint");
    CommonUtils::OpenCommonConfirmWindow(
        {.TitleString = Localized("UI_POPUP_FAILED_Title"),
         .DescString = text,
         .OKCallback = {this, &LoadingController::OnChooseRetry},
         .OKButtonText = Localized("UI_button_retry_text"),
         .HasCancelButton = true,
         .CancelCallback = {this, &LoadingController::OnChooseCancel},
         .CancelButtonText = Localized(canPlay ? "UI_button_continue" : "UI_button_ok"),
         .HasCloseButton = false,
         .NoTweenClose = true});
    while (isNoticeOpen()) co_await NextFrame();
}

void LoadingController::OnChooseRetry() {
    StopAll(this);
    StartLoading();
}

void LoadingController::OnChooseCancel() {
    errorRoutine.Stop();
    if (CanOfflineEnterNextScene()) {
        Start(this, LoadingConfigs());
        VersionManager::Instance().EndProtect();
    } else if (IsOffline()) {
        TipNetworkError();
    } else {
        OnChooseRetry();
    }
}

// Ends the loading with what is on the device.
Routine LoadingController::LoadingConfigs() {
    co_await LoadConfig();
    mainRoutine.Stop();
    toProgress = 100;
    VersionManager::Instance().StartOfflineMode();
    co_await Finish();
}

}
