#include "program/MyMain.h"

#include "framework/MyGame.h"
#include "framework/SceneFsm.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/device/DeviceSystem.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "program/Features.h"
#include "sdk/account/AccountManager.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/QualityManager.h"
#include "sdk/core/SdkEvents.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/settings/SettingManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {}

void MyMain::OnCreate() {
    QualityManager::MatchQuality();
    Clock::SetTargetFrameRate(60);
    DeviceSystem::KeepAwake(true);
    GetNode().Attach<SceneFsm>();
    AddFeatures();
    MyGame::Instance().Init();
    AccountManager::Instance();
    SettingManager::Init();
    LocalizationManager::Instance().MatchLanguage();
    Input::SetMultiTouch(false);
}

void MyMain::OnStart() {
    MyGame::Instance().subSystems.Start();
    PrepareResources();
}

void MyMain::OnFrame() {
    MyGame::Instance().subSystems.Update(static_cast<float>(Clock::FrameTime()));
}
void MyMain::OnPause(bool paused) {
    MyGame::Instance().subSystems.OnApplicationPause(paused);
}
void MyMain::OnDestroy() {
    MyGame::Instance().subSystems.Release();
}

// Makes the resources on the device fit this version of the program, then brings them up to date.
void MyMain::PrepareResources() {
    VersionManager& versions = VersionManager::Instance();
    if (versions.IsNeedPatchVersionAfterOverLayInstall()) {
        if (versions.IsFirstInstall()) versions.StartProtect();
        versions.PatchVersionAfterOverLayInstall();
    }
    ResourceUpdate::Instance().Run({this, &MyMain::Load});
}

void MyMain::Load(ResourceUpdate::Result) {
    MyGame::Instance().Load(LoadStep::AdConfig, LoadStep::RemoteConfig);
    SceneFsm::Get()->ClientInited = true;
    ShowFirstScreen();
    EventManager::Subscribe<ProfileReplacedEvent>(
        {this, [this](const ProfileReplacedEvent& event) { Start(this, ChangePlayer(!event.clear)); }});
    AccountManager::Instance().Login([](bool) { MyGame::Instance().InitManager(true); });
}

void MyMain::ShowFirstScreen() {
    MyGame::Instance().InitManager(false);
    CurrencyGroupManager::Instance().Show();
    UIManager::Instance().OpenWindow(UINameConst::MergeMain);
    AudioManager::PlayMusic(SoundId::MusicBoard, Playback::Loop);
    Log::Info("The first screen is open");  // CI waits for this line, so it must come after all loading.
}

// The server's progress has replaced this device's, so nothing may go on with what it knew of the player.
Routine MyMain::ChangePlayer(bool hasPlayer) {
    co_await EndOfFrame();
    MyGame::Instance().NotifyPlayerChanged();
    UIManager::Instance().CloseAllWindows();
    MyGame::Instance().Load(LoadStep::NewPlayer, LoadStep::OtherModels);
    ShowFirstScreen();
    if (hasPlayer)
        CommonUtils::OpenCommonConfirmWindow(
            {.DescString = Localized("UI_profile_force_use_server_profile_desc"), .HasCloseButton = false});
}

}
