#pragma once
// Asks the server which group the player has in each registered module, caches the answers on the device and hands
// every module the group it should use. Each applied answer ends with a ConfigHubUpdatedEvent; a failed request changes
// nothing.
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "framework/Singleton.h"
#include "liveops/groups/hub/ConfigHubCache.h"
#include "liveops/groups/hub/ConfigHubUtil.h"

namespace Protocol {
class SGetSegmentationConfig;
}

namespace Game {

class ConfigManagerBase;

class ConfigHubManager : public Singleton<ConfigHubManager> {
public:
    // A module must stay alive while it is registered.
    void Register(ConfigManagerBase& module);
    void Unregister(ConfigManagerBase& module);
    bool IsRegistered(const ConfigManagerBase& module) const;

    void Init();  // loads every module from the caches, then asks the server
    void LoadConfig(std::string_view guid);
    void CheckRemoteConfig();                       // fetches pinned groups that this device lacks
    void UpdateRemoteConfig(bool onlyGroupConfig);  // hands the answer straight to the modules, past both caches
    void OnLoginSuccess();
    void ForgetGroups();    // they were another player's; the answer to the next login brings new ones
    bool AutoSync = false;  // a login asks for all modules again

    std::map<std::string, std::string> GetStatusInfo() const;  // the group of each module, for analytics
    int GetGroupIdSpecified(std::string_view guid);            // -1 without a cache entry
    std::optional<MetaData> GetMetaDataCached(std::string_view guid);
    bool CacheExist(std::string_view guid, int groupId);

    // For the debug panel; each returns the text to show.
    std::string DebugModules();
    std::string DebugShowL1(std::string_view guid);
    std::string DebugClearL1(std::string_view guid);
    std::string DebugClearAllL1();
    std::string DebugShowL2();
    std::string DebugClearL2();
    std::string DebugRequestAll();

private:
    using Answer = Protocol::SGetSegmentationConfig;

    void Load(ConfigManagerBase& module, bool log);
    std::vector<std::string> Guids() const;
    void RequestAll();
    void Apply(const Answer* answer, ConfigHubCache::Origin origin);
    std::vector<std::pair<ConfigManagerBase*, CacheGroup>> GroupsOf(const Answer& answer) const;

    OrderedMap<std::string, ConfigManagerBase*> modules;
    ConfigHubCache cache;
};

}
