#include "program/MyMain.h"

#include "config/decoration/DecorationConfigManager.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "debug/script/ScriptWorld.h"
#include "framework/MyGame.h"
#include "framework/SceneFsm.h"
#include "game/economy/Economy.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/core/Clock.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceSystem.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "program/Features.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/PlayerPropertiesManager.h"
#include "sdk/asset/NetworkSubSystem.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/QualityManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/StorageManager.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/settings/SettingManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr int BoardMusic = 31;

struct StorageSubSystem : SubSystem, IInitable {
    void Init() override { StorageManager::Instance().Init(Files::DataFolder()); }
};

struct UISubSystem : SubSystem, IInitable {
    void Init() override { UIManager::Instance().Init(); }
};

}

void MyMain::OnCreate() {
    QualityManager::MatchQuality();
    Clock::SetTargetFrameRate(60);
    DeviceSystem::KeepAwake(true);
    GetNode().Attach<SceneFsm>();
    AddSubSystems();
    AddManagers();
    AccountManager::Instance();
    SettingManager::Init();
    LocalizationManager::Instance().MatchLanguage();
    Input::SetMultiTouch(false);
}

// Each is set up as it is added, so it may use all that stand before it.
void MyMain::AddSubSystems() {
    SubSystemManager& all = MyGame::Instance().subSystems;
    all.AddGroup("Gameplay");
    all.AddSubSystem<StorageSubSystem>();
    all.AddSubSystem<NetworkSubSystem>();
    all.AddSubSystem<UserData>();
    all.AddSubSystem<UISubSystem>();
    GameBIManager::Instance();
    AddFeatures();
}

void MyMain::AddManagers() {
    auto& managers = MyGame::Instance().managers;
    managers.Add([](bool) { PlayerPropertiesManager::Instance().Init(); });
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

// From here on a loading screen would show: what is on the device fits this program, then it is brought up to date.
void MyMain::PrepareResources() {
    VersionManager& versions = VersionManager::Instance();
    if (versions.IsNeedPatchVersionAfterOverLayInstall()) {
        if (versions.IsFirstInstall()) versions.StartProtect();
        versions.PatchVersionAfterOverLayInstall();
    }
    ResourceUpdate::Instance().Run({this, &MyMain::LoadTables});
}

void MyMain::LoadTables(ResourceUpdate::Result) {
    LocaleConfigManager::Instance().LoadBakLocale();
    LocaleConfigManager::Instance().InitConfigs(false);
    Config::TableConfigManage::InitTableConfigs();
    Config::GlobalConfigManager::InitTableConfigs();
    Config::GameConfigManager::InitConfigs();
    Config::OrderConfigManager::Instance().InitConfig();
    ::Decoration::DecorationConfigManager::InitConfigs();
    BeginPlay();
    EventManager::Subscribe<ProfileReplacedEvent>(
        {this, [this](const ProfileReplacedEvent& event) { Start(this, BeginAnew(!event.clear)); }});
    AccountManager::Instance().Login([](bool) { MyGame::Instance().InitManager(true); });
    ScriptWorld::hasBegun = true;
}

// With the player as saved.
void MyMain::BeginPlay() {
    RunOnce();
    MergeManager::Instance().Refresh(MergeBoardEnum::Main);
    MergeBoard::InitPool();
    MyGame::Instance().InitManager(false);
    CurrencyGroupManager::Instance().Show();
    UIManager::Instance().OpenWindow(UINameConst::MergeMain);
    AudioManager::PlayMusic(BoardMusic, true);
}

// The server's progress has taken the place of this device's: nothing may go on with what it knew.
Routine MyMain::BeginAnew(bool hasPlayer) {
    co_await EndOfFrame();
    CommonRewardManager::Instance().ForgetCachedReward();
    UIManager::Instance().CloseAllWindows();
    LocalizationManager::Instance().MatchLanguage();
    BeginPlay();
    if (hasPlayer)
        CommonUtils::OpenCommonConfirmWindow(
            {.DescString = Localized("UI_profile_force_use_server_profile_desc"), .HasCloseButton = false});
}

}
