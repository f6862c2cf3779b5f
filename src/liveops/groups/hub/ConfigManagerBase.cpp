#include "liveops/groups/hub/ConfigManagerBase.h"

#include <stdexcept>

#include "liveops/groups/hub/ConfigHubManager.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Common.h"

namespace Game {

namespace {

auto& Pins() {
    return SavedCommon().configHub;
}

}

MetaData ConfigManagerBase::GetMetaDataDefault() const {
    return MetaData::Of(VersionMinIOS(), VersionMinAndroid(), ConfigHubUtil::DefaultGroupId);
}

int ConfigManagerBase::VersionMin() const {
    return ConfigHubUtil::GetCurrentVersion(VersionMinIOS(), VersionMinAndroid());
}

void ConfigManagerBase::Init() {
    ConfigHubManager& hub = ConfigHubManager::Instance();
    if (!hub.IsRegistered(*this)) hub.Register(*this);
    const StorageConfigHub* pin = GetCache();
    if (!pin || hub.CacheExist(pin->module, pin->userGroup) || HasGroup(pin->userGroup)) return;
    ClearCache(Format("the group({0}) is not available, remove it.", pin->userGroup));
}

void ConfigManagerBase::Release() {
    ConfigHubManager& hub = ConfigHubManager::Instance();
    if (hub.IsRegistered(*this)) hub.Unregister(*this);
}

// The pinned group.

const StorageConfigHub* ConfigManagerBase::GetCache(bool log) {
    const StorageConfigHub* pin = Pins().Get(Guid()).get();
    if (!pin) return nullptr;
    int version = ConfigHubUtil::GetCurrentVersion(pin->versionIOS, pin->versionAndroid);
    if (version < VersionMin()) {
        ClearCache(Format("version out of date, remove it.(v{0} < v{1})", version, VersionMin()));
        return nullptr;
    }
    if (pin->duration >= 1 && pin->createTime + pin->duration < Utils::GetTimeStamp()) {
        ClearCache("version out of time, remove it.");
        return nullptr;
    }
    if (log) ConfigHubUtil::L("load cacheL2:" + GetCacheString());
    return pin;
}

std::string ConfigManagerBase::ClearCache(std::string_view reason) {
    if (!Pins().ContainsKey(Guid())) return Format("the cacheL2 of {0} is not exist", Guid());
    Pins().Remove(Guid());
    std::string text = Format("remove cacheL2:[{0}] - {1}", Guid(), reason);
    ConfigHubUtil::L(text);
    return text;
}

int ConfigManagerBase::GetCacheGroupId(bool log) {
    const StorageConfigHub* pin = GetCache(log);
    return pin ? pin->userGroup.Get() : ConfigHubUtil::NoGroup;
}

std::optional<MetaData> ConfigManagerBase::GetMetaDataCached() {
    const StorageConfigHub* pin = GetCache(/*log=*/true);
    if (!pin) return std::nullopt;
    return MetaData::Of(pin->versionIOS, pin->versionAndroid, pin->userGroup);
}

bool ConfigManagerBase::IsGroupIdChanged(bool log) {
    int pinned = GetCacheGroupId(), remote = ConfigHubManager::Instance().GetGroupIdSpecified(Guid());
    if (pinned == ConfigHubUtil::NoGroup || remote == ConfigHubUtil::NoGroup) return false;
    if (log) ConfigHubUtil::L(Format("IsGroupIdChanged:groupIdCached({0})/groupIdRemote({1})", pinned, remote));
    return pinned != remote;
}

int64_t ConfigManagerBase::GetCacheCreateTime() {
    const StorageConfigHub* pin = GetCache();
    return pin ? pin->createTime.Get() : -1;
}

void ConfigManagerBase::ProcessCache(CacheOperate op, int64_t cacheDuration) {
    bool isPinned = GetCache() != nullptr;
    std::optional<MetaData> chosen;
    switch (op) {
        case CacheOperate::None: return;
        case CacheOperate::UseCache:
            if (isPinned) return;
            chosen = metaData;
            break;
        case CacheOperate::UpdateCache:
            ClearCache("remove cache when update it manually.");
            chosen = ConfigHubManager::Instance().GetMetaDataCached(Guid());
            break;
        default: throw std::out_of_range("op");
    }
    if (cacheDuration == 0) return;

    MetaData group = chosen.value_or(GetMetaDataDefault());
    StorageConfigHub& pin = *Pins().GetOrAdd(Guid());
    pin.module = Guid();
    pin.versionIOS = group.VersionIOS;
    pin.versionAndroid = group.VersionAndroid;
    pin.userGroup = group.GroupId;
    pin.createTime = Utils::GetTimeStamp();
    pin.duration = cacheDuration;
    ConfigHubUtil::L("save cacheL2:" + GetCacheString());
    if (op == CacheOperate::UpdateCache) ConfigHubManager::Instance().LoadConfig(Guid());
}

// Status texts.

std::string ConfigManagerBase::Status(int versionIOS, int versionAndroid, std::string_view left) {
    return Format("[{0} - version<i({1})/a({2})> group<current({3})/remote({4})/cache({5})>{6}]", Guid(), versionIOS,
                  versionAndroid, metaData ? int(metaData->GroupId) : ConfigHubUtil::NoGroup,
                  ConfigHubManager::Instance().GetGroupIdSpecified(Guid()), GetCacheGroupId(), left);
}

std::string ConfigManagerBase::GetModuleString() {
    MetaData current = metaData.value_or(GetMetaDataDefault());
    return Status(current.VersionIOS, current.VersionAndroid, "");
}

std::string ConfigManagerBase::GetCacheString() {
    const StorageConfigHub* pin = GetCache();
    if (!pin) return "cache:[null]";
    std::string left =
        pin->duration < 0 ? "permanent" : std::to_string(Utils::GetTimeStamp() - pin->createTime - pin->duration);
    return "cache:" + Status(pin->versionIOS, pin->versionAndroid, " left<" + left + ">");
}

}
