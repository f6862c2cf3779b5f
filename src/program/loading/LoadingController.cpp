#include "program/loading/LoadingController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "config/global/GlobalConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "framework/MyGame.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/AppStore.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

constexpr const char *PercentLabel = "Slider/progressinfo", *HintLabel = "Slider/loadingtips";
constexpr int LoadingCanvasOrder = 4;     // above the world's interface, below all windows
constexpr int LeavingCanvasOrder = 9000;  // above the windows of the scene that appears behind it

Ref<LoadingController> shownLoading;

Node& CreateLoadingView() {
    Node* canvas = UIRoot::Instance().mRootCanvas;
    Node* view = ScreenShape::IsLE_16_10() ? Views::TryCreate("Prefabs/Loading/UILoading_Pad", canvas) : nullptr;
    if (!view) view = Views::Create("Loading/UILoading", canvas);
    return view ? *view : *Node::Create("", canvas);  // loading must go on without its picture
}

// Builds the merge screen ahead, so that the first way to the board does not wait for it.
void InitMergeMainUI() {
    UIManager& windows = UIManager::Instance();
    windows.CloseWindow(UINameConst::MergeMain, CloseMode::Destroy);
    windows.OpenHomeWindow(UINameConst::MergeMain);
    windows.CloseWindow(UINameConst::MergeMain);
}

}

// --- The screen

LoadingController* LoadingController::Get() {
    return shownLoading.Get();
}

LoadingController& LoadingController::ShowLoading() {
    if (shownLoading) return *shownLoading;
    LocaleConfigManager::Instance().LoadBakLocale();
    Node& view = CreateLoadingView();
    view.SetName("UILoading");
    view.Require<Canvas>()->SetOrder(LoadingCanvasOrder);
    view.EnsureCreated();
    shownLoading = view.Attach<LoadingController>();
    return *shownLoading;
}

// The picture fades for a moment after the controller has ended.
void LoadingController::HideLoading() {
    if (!shownLoading) return;
    constexpr float holdSeconds = 0.1f, fadeSeconds = 0.3f;  // the world's looks arrive during the hold
    Node& view = shownLoading->GetNode();
    std::exchange(shownLoading, nullptr)->RemoveNow();
    view.Require<Canvas>()->SetOrder(LeavingCanvasOrder);
    view.Require<CanvasGroup>()->SetCatchesTouches(false);
    Tween::Fade(view, 0, fadeSeconds).SetDelay(holdSeconds).SetEase(Ease::InQuad).OnEnd({&view, [&view] {
                                                                                             view.Destroy();
                                                                                         }});
}

void LoadingController::OnCreate() {
    AudioManager::StopAllMusic();
    VersionManager& versions = VersionManager::Instance();
    if (!APIManager::Instance().HasNetwork()) versions.StartOfflineMode();
    Log::Info("{0}: is offline mode = {1}", "LoadingController", versions.OfflineMode());
    Child<Text>("Sign/Title").SetText(Localized("Game_Name"));
    SetLoadingPercentage(0);
    UIManager::Instance().CloseWindow(UINameConst::UIMainGroup, CloseMode::Destroy);

    EventEnum::GDPR_ACCEPTED.Listen({this, &LoadingController::OnPrivacyAccepted});
    EventEnum::GDPR_REFUSED.Listen({this, [] { PrivacyGate::Get().TryToShowPrivacy(); }});
    EventEnum::DOWNLOAD_ERROR.Listen({this, &LoadingController::TipNetworkError});
}

// The start waits for the full bar, so a slow phone takes larger steps.
void LoadingController::OnFrame() {
    UpdateWaitingHint();
    if (displayProgress >= toProgress) return;
    constexpr double stepsASecond = 60;
    const auto steps = static_cast<float>(Clock::UnscaledFrameTime() * stepsASecond);
    float gap = toProgress - displayProgress;
    float leastStep = loadResEnd ? 1 : gap >= 0.5f ? 0.1f : 0.02f;
    SetLoadingPercentage(std::min(displayProgress + steps * std::max(gap * 0.1f, leastStep), toProgress));
}

void LoadingController::SetLoadingPercentage(float percent) {
    displayProgress = percent;
    lastMovedAt = Clock::RealTime();
    Child<Slider>("Slider").SetValue(percent / 100);
    const char* form = percent < 99.95f ? " {0:N1}%" : " {0:N0}%";  // no "100.0%"
    Child<Text>(PercentLabel).SetText(Localized("UI_loading_loading") + Format(form, percent));
    Child(PercentLabel).SetActive(LocaleConfigManager::Instance().IsInit());
}

void LoadingController::ShowFinished() {
    SetLoadingPercentage(toProgress = 100);
}

// A bar that stands still says why, unless a dialog is waiting for the player. A full one then has nothing to count.
void LoadingController::UpdateWaitingHint() {
    constexpr double patience = 3;  // seconds
    if (UIManager::Instance().GetWindowsCount() > 0) lastMovedAt = Clock::RealTime();
    bool isStalled = Clock::RealTime() - lastMovedAt > patience;
    Node& hint = Child(HintLabel);
    if (isStalled && !hint.IsActiveSelf()) {
        hint.Child<Text>("").SetText(Localized("UI_loading_waiting"));
        if (displayProgress >= 100) Child<Text>(PercentLabel).SetText(Localized("UI_loading_loading"));
    }
    hint.SetActive(isStalled);
}

// --- The sequence

void LoadingController::StartLoading() {
    willLoadModels = true;
    SetLoadingPercentage(toProgress = 0);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_LAUNCH_APP);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LOADING);
    const bool waitsForConsent = PrivacyGate::Get().ShouldShowPrivacy();
    Child("Slider").SetActive(!waitsForConsent);
    if (waitsForConsent) return PrivacyGate::Get().TryToShowPrivacy();
    mainRoutine = Start(this, MainLoading());
}

void LoadingController::OnPrivacyAccepted() {
    PrivacyGate::Get().SetPrivacyAgreed(true);
    Child("Slider").SetActive(true);
    if (!mainRoutine.State()) mainRoutine = Start(this, MainLoading());  // consent may be reported twice
}

Routine LoadingController::MainLoading() {
    struct Step {
        Routine (LoadingController::*run)();
        float endsAt;  // per cent
    };
    static constexpr Step steps[] = {{&LoadingController::FirstRunAppCheck, 5},
                                     {&LoadingController::AppVersionCheck, 20},
                                     {&LoadingController::CheckNextSceneResourceVersion, 80},
                                     {&LoadingController::LoadConfig, 85},
                                     {&LoadingController::PreloadResources, 99}};
    for (const Step& step : steps) {
        Routine running = (this->*step.run)();
        co_await running;
        toProgress = step.endsAt;
        while (!goOnLoading) co_await Seconds(0.1);
    }
    LocaleConfigManager::Instance().InitConfigs(/*isClear=*/false);
    toProgress = 100;
    while (displayProgress < toProgress) co_await EndOfFrame();
    co_await Finish();
}

// On a slow line the answer to the version check has come only now.
Routine LoadingController::Finish() {
    if (VersionManager::Instance().AppStatus() == AppUpdateResult::Force) OnVersionCheckOver(AppUpdateResult::Force);
    while (!goOnLoading) co_await Seconds(0.1);
    SceneFsm::Get()->ClientInited = true;
    MyGame::Instance().InitManager(/*isLogin=*/false);
    EventEnum::LOADING_FINISH.Post();
}

Routine LoadingController::FirstRunAppCheck() {
    co_await Seconds(0.2);
    if (!SceneFsm::Get()->ClientInited) PatchVersionAfterOverLayInstall();
}

Routine LoadingController::AppVersionCheck() {
    // The dialogs and the list of downloads need these already.
    LocaleConfigManager::Instance().InitConfigs(/*isClear=*/false);
    Config::GlobalConfigManager::InitTableConfigs();
    Config::TableConfigManage::InitTableConfigs();
    if (RoomScene* rooms = RoomScene::Find()) rooms->UpdateRoomChapterStorage();
    if (VersionManager::Instance().OfflineMode()) co_return;

    constexpr float waitSeconds = 3;
    auto& home = SavedHome();
    if (home.isFirstLoading) Preferences::SetFloat("CheckAppVersionWaitTime", waitSeconds);
    home.isFirstLoading = true;
    TaskSource<AppUpdateResult> answer;
    VersionManager::Instance().CheckAppVersion({this, [answer](AppUpdateResult result) { answer.Complete(result); }},
                                               waitSeconds);
    OnVersionCheckOver(co_await answer.GetTask());
}

void LoadingController::OnVersionCheckOver(AppUpdateResult result) {
    if (result == AppUpdateResult::Newest) return;
    bool isOptional = result == AppUpdateResult::Suggested;
    auto update = [=, this] {
        Global::OpenAppStore();
        After(this, 1, [=, this] { OnVersionCheckOver(result); });  // loading goes on when that one is closed
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_update_app_desc_text"),
                                          .OKCallback = {this, update},
                                          .OKButtonText = Localized("UI_button_update"),
                                          .CancelCallback = {this, [=, this] { goOnLoading = isOptional; }},
                                          .HasCloseButton = isOptional});
    goOnLoading = false;
}

Routine LoadingController::LoadConfig() {
    MyGame& game = MyGame::Instance();
    bool isFirstRun = !SceneFsm::Get()->ClientInited;
    if (std::exchange(ChangeableConfig::Instance().hasNewRemoteData, false) || isFirstRun) {
        co_await RequireTables();
        game.Load(LoadStep::AdConfig, LoadStep::HotPatches);
        Assets::Clear();
        game.Load(LoadStep::ContactUs, LoadStep::OtherTables);
        toProgress += 2;
        co_await Seconds(0.2);

        game.Load(LoadStep::Purchases, LoadStep::Language);
        toProgress += 2;
        if (isFirstRun) {
            game.Load(LoadStep::NativeSound, LoadStep::NativeSound);
            toProgress += 1;
        }
        game.Load(LoadStep::NewPlayer, LoadStep::OtherModels);
    }
    willLoadModels = false;
    if (AccountManager::Instance().HasLogin()) game.Load(LoadStep::Coupon, LoadStep::Coupon);
    game.Load(LoadStep::RemoteConfig, LoadStep::RemoteConfig);
}

Routine LoadingController::PreloadResources() {
    co_await EndOfFrame();
    InitMergeMainUI();
}

}
