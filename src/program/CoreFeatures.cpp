// The parts of the lowest storeys that the game cannot start without.
#include "common/time/TimeUnits.h"
#include "config/MissingTables.h"
#include "config/decoration/DecorationConfigManager.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "config/packs/DynamicPackConfigManager.h"
#include "config/packs/FunctionConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "framework/Feature.h"
#include "platform/data/Files.h"
#include "program/StartSubSystems.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/account/PlayerPropertiesManager.h"
#include "sdk/asset/NetworkSubSystem.h"
#include "sdk/storage/StorageManager.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

struct StorageSubSystem : SubSystem, IInitable {
    void Init() override { StorageManager::Instance().Init(Files::DataFolder()); }
};

struct UISubSystem : SubSystem, IInitable {
    void Init() override { UIManager::Instance().Init(); }
};

struct LocalizedTimeUnits : TimeUnits {
    std::string Of(char unit) const override { return Localized(std::string("UI_common_time_") + unit); }
};

}

void AddCore(Feature& feature) {
    feature.SubSystem<StorageSubSystem>(SubSystemOrder::StorageSubSystem);
    feature.SubSystem<NetworkSubSystem>(SubSystemOrder::NetworkSubSystem);
    feature.SubSystem<UISubSystem>(SubSystemOrder::UISubSystem);
    feature.SubSystem<DownloadRecorder>(SubSystemOrder::DownloadRecorder);
    feature.SubSystem<AppleAccountSubSystem>(SubSystemOrder::AppleAccountSubSystem);
    feature.SubSystem<GameplayInfoManager>(SubSystemOrder::GameplayInfoManager);
    feature.SubSystem<PreloadSubSystem>(SubSystemOrder::PreloadSubSystem);
    feature.OnLoad(LoadStep::RemoteConfig, [] { ChangeableConfig::Instance().FetchData(); });
    feature.OnInit([] { GameBIManager::Instance(); });
    feature.OnInitManager(ManagerStep::PlayerProperties, [](bool) { PlayerPropertiesManager::Instance().Init(); });
    feature.OnPlayerChanged([] { LocalizationManager::Instance().MatchLanguage(); });
}

void AddTables(Feature& feature) {
    feature.Provide<LocalizedTimeUnits>();
    feature.OnLoad(LoadStep::Locale, [] {
        LocaleConfigManager::Instance().LoadBakLocale();
        LocaleConfigManager::Instance().InitConfigs(false);
    });
    feature.OnLoad(LoadStep::RoomTables, [] { Config::TableConfigManage::InitTableConfigs(); });
    feature.OnLoad(LoadStep::GlobalTables, [] { Config::GlobalConfigManager::InitTableConfigs(); });
    feature.OnLoad(LoadStep::MergeTables, [] { Config::GameConfigManager::InitConfigs(); });
    feature.OnLoad(LoadStep::DynamicPackTables, [] { Config::DynamicPackConfigManager::Instance().InitConfigs(); });
    feature.OnLoad(LoadStep::FunctionTables, [] { Config::FunctionConfigManager::Instance().InitConfigs(); });
    feature.OnLoad(LoadStep::OrderTables, [] {
        auto& orders = Config::OrderConfigManager::Instance();
        orders.InitConfig();
        Config::MissingTables::Instance().Note(orders.path, orders.OrderRandomList.IsEmpty());
    });
    feature.OnLoad(LoadStep::DecorationTables, [] { ::Decoration::DecorationConfigManager::InitConfigs(); });
}

}
