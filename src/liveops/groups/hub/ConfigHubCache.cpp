#include "liveops/groups/hub/ConfigHubCache.h"

#include "liveops/groups/hub/ConfigHubUtil.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "sdk/core/Utils.h"

namespace Game {

std::string CacheGroup::ToString() const {
    return Format("{0} json:\n{1}", metaData.ToString(), JsonData);
}

std::string CacheModule::ToString() const {
    std::string text = Format("[{0}]\n", Guid);
    for (const auto& [id, group] : Groups) text += group.ToString() + "\n";
    return text;
}

CacheModule* ConfigHubCache::Find(std::string_view guid) {
    std::string key = ConfigHubUtil::GetCacheModuleKey(guid);
    if (CacheModule* known = cacheModules.Find(key)) return known;
    std::string text = Utils::ReadFromLocal(key);
    CacheModule entry;
    if (text.empty() || !ReadJson(text, entry, {.source = key})) return nullptr;
    return &(cacheModules[key] = std::move(entry));
}

const CacheGroup* ConfigHubCache::FindGroup(std::string_view guid, int groupId, int minVersion) {
    const CacheModule* entry = Find(guid);
    if (!entry) return nullptr;
    const CacheGroup* group = groupId < 0 ? entry->GetCacheGroupSpecified() : entry->Groups.Find(groupId);
    if (!group || group->metaData.CurrentVersion() >= minVersion) return group;
    Clear(guid, Format("version out of date.(v{0} < v{1})", group->metaData.CurrentVersion(), minVersion));
    return nullptr;
}

bool ConfigHubCache::Update(std::string_view guid, const CacheGroup& group, int minVersion, Origin origin) {
    int groupId = group.metaData.GroupId, version = group.metaData.CurrentVersion();
    if (group.JsonData.empty() || version < minVersion) return false;
    const CacheGroup* old = FindGroup(guid, groupId, minVersion);
    if (old && old->metaData.CurrentVersion() > version) return false;

    std::string key = ConfigHubUtil::GetCacheModuleKey(guid);
    CacheModule& entry = cacheModules[key];
    entry.Guid = guid;
    entry.Groups[groupId] = group;
    if (origin == Origin::Assigned) entry.GroupIdSpecified = groupId;
    Utils::SaveToLocal(key, WriteJson(entry));
    ConfigHubUtil::L(
        Format("save cacheL1:[{0}] - groupIdSpecified:{1}, group:{2}", guid, entry.GroupIdSpecified, group.ToString()));
    return true;
}

void ConfigHubCache::Clear(std::string_view guid, std::string_view reason) {
    std::string key = ConfigHubUtil::GetCacheModuleKey(guid);
    cacheModules.Remove(key);
    Preferences::Delete(key);
    ConfigHubUtil::L(Format("remove cacheL1:[{0}] - {1}", guid, reason));
}

}
