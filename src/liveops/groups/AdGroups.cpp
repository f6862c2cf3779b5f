// Joins the player groups to the game: their loading steps, what they tell analytics, and their debug options.
#include <string>

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "framework/Feature.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/AdRemoteConfigLogic.h"
#include "liveops/groups/PayLevelModel.h"
#include "liveops/groups/UserGroupManager.h"
#include "liveops/groups/hub/ConfigHubManager.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "platform/data/JsonValue.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/PlayerFacts.h"

namespace Game {

namespace {

// Without a group there is no segment row, and so no shop and no events. The first one is therefore assigned while
// loading; entering home assigns again.
void AssignFirstGroup() {
    StorageAdConfigLocal& record = AdLocalConfigHandle::Storage();
    if (record.curGroup != 0) return;
    if (!SavedHome().isFirstLogin) record.isNewUser = true;
    AdLocalConfigHandle::Instance().InitGroup();
}

void AddGroupLoadSteps(Feature& feature) {
    feature.OnLoad(LoadStep::AdConfig, [] { AdConfigManager::Instance().InitLocal(); });
    feature.OnLoad(LoadStep::AdLocalConfig, [] { AdLocalConfigHandle::Instance().InitConfig(); });
    feature.OnLoad(LoadStep::AdConfigModule, [] { AdConfigManager::Instance().Init(); });
    feature.OnLoad(LoadStep::ConfigHub, [] { ConfigHubManager::Instance().Init(); });
    feature.OnLoad(LoadStep::UserGroups, [] { UserGroupManager::Instance().Init(); });
    feature.OnLoad(LoadStep::AdRemoteConfig, [] { AdRemoteConfigLogic::Instance().Init(); });
    feature.OnLoad(LoadStep::AdExtendTables, [] { AdConfigExtendConfigManager::Instance().InitConfig(); });
    feature.OnLoad(LoadStep::NewPlayer, [] {
        AssignFirstGroup();
        AdConfigManager::Instance().ServePlayer();
    });

    feature.OnPlayerChanged([] { ConfigHubManager::Instance().ForgetGroups(); });
    feature.OnInitManager(ManagerStep::UserGroups, [](bool isLogin) {
        UserGroupManager::Instance().Init();
        if (isLogin) AdLocalConfigHandle::Instance().TryInitLastLoginTime();
    });
    feature.OnInitManager(ManagerStep::ConfigHub, [](bool isLogin) {
        if (isLogin) ConfigHubManager::Instance().Init();
    });
}

void ConnectGroups(Feature& feature) {
    EventManager::Subscribe<LoginEvent>(
        {&feature, [](const LoginEvent&) { ConfigHubManager::Instance().OnLoginSuccess(); }});
    EventManager::Subscribe<ConfigHubUpdatedEvent>({&feature, [](const ConfigHubUpdatedEvent&) {
                                                        UserGroupManager::Instance().OnConfigHubUpdated();
                                                        EventEnum::OnConfigHubUpdated.Post();
                                                    }});
}

struct GroupsInEvents : BIExtras {
    BIManager::Texts UserGroups() const override { return ConfigHubManager::Instance().GetStatusInfo(); }
};

struct SegmentsInEvents : PlayerSegments {
    bool IsDebugPayLevel() const override { return AdLocalConfigHandle::Instance().IsDebugPayLevel; }
    int AdCommonId() const override { return AdConfigHandle::Instance().GetCommonID(); }
    int PayLevel() const override { return AdLocalConfigHandle::Instance().GetPayLevelTest2Id(); }
};

void AddGroupOptions(Feature& feature) {
    feature.ScriptKey("ad-group", [] { return AdLocalConfigHandle::Storage().curGroup.Get(); });
    feature.ScriptKey("ad-segment", [] { return AdConfigHandle::Instance().GetCommonID(); });
    feature.ScriptKey("user-group", [] { return UserGroupManager::Instance().GetPlatformUserGroupString(); });
    feature.ScriptKey("pay-level", [] { return AdLocalConfigHandle::Instance().GetPayLevelTest2Id(); });
    feature.ScriptKey("spend-tier", [] { return PayLevelModel::Instance().PlayLevel(); });
    feature.ScriptKey("config-hub", [] { return ConfigHubManager::Instance().DebugModules(); });

    feature.Option("ad-group", [](int group) {
        // A group without a segment row has no shop, and the flash sale would log errors.
        if (!AdConfigHandle::Instance().GetCommonByUserTypeId(group))
            throw ScriptFailure("no segment has the ad group " + std::to_string(group));
        AdLocalConfigHandle::Instance().SetGroupDebug(group);
    });
    feature.Option("ad-active-days", [](int days) { AdLocalConfigHandle::Instance().AddActiveDayDebug(days); });
    feature.Option("ad-day-pay", [](float dollars) { AdLocalConfigHandle::Instance().SetOneDayPayNumDebug(dollars); });
    feature.Option("ad-clear-today", [] { AdLocalConfigHandle::Instance().ClearCurDayDataDebug(); });
    feature.Option("ad-clear-history", [] { AdLocalConfigHandle::Instance().ClearDataDebug(); });
    feature.Option("pay-level", [](int level) {  // 0 goes back to the player's own
        AdLocalConfigHandle::Instance().IsForcePayLevel = level > 0;
        AdLocalConfigHandle::Instance().ForcePayLevelId = level;
    });
}

}

void AddAdGroups(Feature& feature) {
    AddGroupLoadSteps(feature);
    feature.OnInit({&feature, [&feature] { ConnectGroups(feature); }});
    feature.Provide<GroupsInEvents>();
    feature.Provide<SegmentsInEvents>();
    AddGroupOptions(feature);
}

}
