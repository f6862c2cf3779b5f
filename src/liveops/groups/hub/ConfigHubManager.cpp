#include "liveops/groups/hub/ConfigHubManager.h"

#include "liveops/groups/hub/ConfigManagerBase.h"
#include "protocol/remote_config.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/UserGroupConfigManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"

namespace Game {

namespace {

// Without a login the request could only fail, and every login asks again.
bool CanAskForGroups() {
    return AccountManager::Instance().Status() != LoginStatus::Logout;
}

}

// The registry.

void ConfigHubManager::Register(ConfigManagerBase& module) {
    if (!modules.Add(module.Guid(), &module))
        ConfigHubUtil::E(Format("register {0} to config hub repeated.", module.Guid()));
}

void ConfigHubManager::Unregister(ConfigManagerBase& module) {
    if (!modules.Remove(module.Guid()))
        ConfigHubUtil::E(Format("unregister {0} from config hub cannot be found.", module.Guid()));
}

bool ConfigHubManager::IsRegistered(const ConfigManagerBase& module) const {
    return modules.Has(module.Guid());
}

std::vector<std::string> ConfigHubManager::Guids() const {
    std::vector<std::string> guids;
    for (const auto& [guid, module] : modules) guids.push_back(guid);
    return guids;
}

// Loading from the caches.

void ConfigHubManager::Init() {
    for (const std::string& guid : Guids()) LoadConfig(guid);
    RequestAll();
}

void ConfigHubManager::LoadConfig(std::string_view guid) {
    if (ConfigManagerBase* module = modules.Get(guid)) Load(*module, /*log=*/true);
}

void ConfigHubManager::Load(ConfigManagerBase& module, bool log) {
    const CacheGroup* cached = cache.FindGroup(module.Guid(), module.GetCacheGroupId(log), module.VersionMin());
    if (!cached) return module.InitConfig(nullptr, {});
    if (log) ConfigHubUtil::L(Format("load cacheL1:[{0}] - {1}", module.Guid(), cached->ToString()));
    CacheGroup group = *cached;  // the module may call back into the cache
    module.InitConfig(&group.metaData, group.JsonData);
}

// Requests.

void ConfigHubManager::RequestAll() {
    if (!CanAskForGroups()) return;
    UserGroupConfigManager::Instance().Request(
        Guids(), {this, [this](const Answer* answer) { Apply(answer, ConfigHubCache::Origin::Assigned); }});
}

void ConfigHubManager::CheckRemoteConfig() {
    std::map<std::string, uint32_t> missing;
    for (const auto& [guid, module] : modules)
        if (int pinned = module->GetCacheGroupId(); pinned >= 0 && !CacheExist(guid, pinned))
            missing[guid] = static_cast<uint32_t>(pinned);
    UserGroupConfigManager::Instance().Request(
        missing, {this, [this](const Answer* answer) { Apply(answer, ConfigHubCache::Origin::Requested); }});
}

void ConfigHubManager::UpdateRemoteConfig(bool onlyGroupConfig) {
    if (!CanAskForGroups()) return;
    auto handOver = [this](const Answer* answer) {
        if (!answer) return;
        for (const auto& [module, group] : GroupsOf(*answer)) module->InitConfig(&group.metaData, group.JsonData);
        EventManager::Trigger(ConfigHubUpdatedEvent{});
    };
    UserGroupConfigManager::Instance().Request(Guids(), {this, handOver}, onlyGroupConfig);
}

void ConfigHubManager::OnLoginSuccess() {
    if (AutoSync) RequestAll();
}

void ConfigHubManager::ForgetGroups() {
    for (const std::string& guid : Guids()) {
        cache.Clear(guid, "another player");
        LoadConfig(guid);
    }
}

void ConfigHubManager::Apply(const Answer* answer, ConfigHubCache::Origin origin) {
    if (!answer) return;
    for (const auto& [module, group] : GroupsOf(*answer))
        if (cache.Update(module->Guid(), group, module->VersionMin(), origin)) Load(*module, /*log=*/false);
    EventManager::Trigger(ConfigHubUpdatedEvent{});
    if (origin == ConfigHubCache::Origin::Assigned) CheckRemoteConfig();
}

// Leaves out groups that came without a version.
std::vector<std::pair<ConfigManagerBase*, CacheGroup>> ConfigHubManager::GroupsOf(const Answer& answer) const {
    std::vector<std::pair<ConfigManagerBase*, CacheGroup>> groups;
    for (const auto& [guid, groupId] : answer.group_id_data()) {
        auto version = answer.version_code().find(guid);
        if (version == answer.version_code().end()) continue;
        ConfigManagerBase* module = modules.Get(guid);
        if (!module) {
            ConfigHubUtil::E(Format("the {0} is unregister when initial from server.", guid));
            continue;
        }
        CacheGroup group;
        group.metaData = MetaData::Of(static_cast<int>(version->second.ios_version()),
                                      static_cast<int>(version->second.android_version()), static_cast<int>(groupId));
        if (auto data = answer.config_data().find(guid); data != answer.config_data().end())
            group.JsonData = data->second;
        groups.emplace_back(module, std::move(group));
    }
    return groups;
}

// Queries.

std::map<std::string, std::string> ConfigHubManager::GetStatusInfo() const {
    std::map<std::string, std::string> groups;
    for (const auto& [guid, module] : modules)
        if (module->metaData) groups[guid] = std::to_string(module->metaData->GroupId);
    return groups;
}

int ConfigHubManager::GetGroupIdSpecified(std::string_view guid) {
    const CacheModule* entry = cache.Find(guid);
    return entry ? int(entry->GroupIdSpecified) : ConfigHubUtil::NoGroup;
}

std::optional<MetaData> ConfigHubManager::GetMetaDataCached(std::string_view guid) {
    const CacheModule* entry = modules.Has(guid) ? cache.Find(guid) : nullptr;
    const CacheGroup* group = entry ? entry->GetCacheGroupSpecified() : nullptr;
    if (!group) return std::nullopt;
    return MetaData(group->metaData);
}

bool ConfigHubManager::CacheExist(std::string_view guid, int groupId) {
    const CacheModule* entry = cache.Find(guid);
    return entry && entry->Groups.Has(groupId);
}

// The debug panel.

std::string ConfigHubManager::DebugModules() {
    std::string text = "Modules:";
    for (const auto& [guid, module] : modules)
        text += Format("\n{0} - [{1}]:{2}", guid, module->metaData ? module->metaData->ToString() : "",
                       cache.Find(guid) ? "cached" : "null");
    return text;
}

std::string ConfigHubManager::DebugShowL1(std::string_view guid) {
    const CacheModule* entry = cache.Find(guid);
    return entry ? ConfigHubUtil::DebugString(entry->ToString()) : "null";
}

std::string ConfigHubManager::DebugClearL1(std::string_view guid) {
    cache.Clear(guid, Format("debug clear {0}", guid));
    return Format("[{0}] cleared!", guid);
}

std::string ConfigHubManager::DebugClearAllL1() {
    for (const auto& [guid, module] : modules) cache.Clear(guid, "debug clear all");
    return "L1 all cleared";
}

std::string ConfigHubManager::DebugShowL2() {
    std::string text;
    for (const auto& [guid, module] : modules) text += module->GetCacheString() + "\n";
    return text;
}

std::string ConfigHubManager::DebugClearL2() {
    std::string text;
    for (const auto& [guid, module] : modules) text += module->ClearCache("from debug") + "\n";
    return text;
}

std::string ConfigHubManager::DebugRequestAll() {
    RequestAll();
    return "ok";
}

}
