#include "program/StartGame.h"

#include "config/decoration/DecorationConfigManager.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "debug/servers/LocalServers.h"
#include "game/economy/Economy.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/popups/MergePopups.h"
#include "game/merge/screen/MergeWindows.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/App.h"
#include "platform/assets/Assets.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "sdk/account/AccountManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/storage/StorageManager.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/Dialogs.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void StartGame() {
    Assets::SetFolders({FilePathTools::DownloadPath(), Files::ShippedFolder()});
    Assets::SetPixelsPerUnit(Screen::PixelsPerUnit());
    Views::Begin();
    StartLocalServers();

    StorageManager::Instance().Init(Files::DataFolder());
    // Downloads made for another build of the program would hide what this one brings along.
    if (VersionManager::Instance().IsNeedPatchVersionAfterOverLayInstall()) VersionManager::Instance().PatchVersionAfterOverLayInstall();
    Config::TableConfigManage::InitTableConfigs();
    Config::GlobalConfigManager::InitTableConfigs();
    Config::GameConfigManager::InitConfigs();
    ::Decoration::DecorationConfigManager::InitConfigs();
    LocaleConfigManager::Instance().LoadBakLocale();
    LocaleConfigManager::Instance().InitConfigs(false);
    LocalizationManager::Instance().MatchLanguage();
    UIManager::Instance().Init();
    AddDialogs();
    AddEconomy();
    AddMergeWindows();
    AddMergePopups();
    RunOnce();
    AccountManager::Instance().Login();
    MergeManager::Instance().Refresh(MergeBoardEnum::Main);
    MergeBoard::InitPool();

    CurrencyGroupManager::Instance().Show();
    UIManager::Instance().OpenWindow(UINameConst::MergeMain);
}

void EndGame() {
    App::Quit();
    Preferences::Flush();
    WaitForWorkers();
    StopLocalServers();
}

}
