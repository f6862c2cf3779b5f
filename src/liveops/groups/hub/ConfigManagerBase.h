#pragma once
// One module of the configuration hub: a configuration whose content depends on the group that the server assigns.
// A module can pin a group in the player's save (the second-level cache) and then keeps it whatever the server says.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "liveops/groups/hub/MetaData.h"

namespace Platform {
class JsonValue;
}
namespace Sdk {
class StorageConfigHub;
}

namespace Game {

enum class CacheOperate : int {
    None,
    UseCache,     // pins the current group unless one is pinned
    UpdateCache,  // pins the group that the server named last
};

class ConfigManagerBase {
public:
    virtual ~ConfigManagerBase() = default;

    virtual std::string_view Guid() const = 0;
    virtual int VersionMinIOS() const = 0;
    virtual int VersionMinAndroid() const = 0;
    virtual std::vector<std::string> SubModules() const = 0;  // the names of the sheets
    virtual bool CheckTable(const JsonValue& table) const = 0;
    virtual bool HasGroup(int groupId) = 0;
    // Takes the group to use; `group` is null when the hub knows none.
    virtual void InitConfig(const MetaData* group, std::string_view jsonData) = 0;
    virtual MetaData GetMetaDataDefault() const;

    void Init();  // joins the hub and drops a pinned group that is no longer available
    void Release();
    int VersionMin() const;

    // The pinned group. Reading it drops a pin that has expired or is out of date.
    int GetCacheGroupId(bool log = false);  // -1 without one
    std::optional<MetaData> GetMetaDataCached();
    bool IsGroupIdChanged(bool log = false);  // whether the server now names another group
    int64_t GetCacheCreateTime();             // -1 without one
    std::string GetCacheString();
    std::string ClearCache(std::string_view reason);

    std::optional<MetaData> metaData;  // none until the first InitConfig
    bool IsRemote = false, IsLoaded = false;

protected:
    // A module calls this whenever it hands out a sheet. A negative duration (milliseconds) pins without end.
    void ProcessCache(CacheOperate op, int64_t cacheDuration);
    std::string GetModuleString();

private:
    const StorageConfigHub* GetCache(bool log = false);
    std::string Status(int versionIOS, int versionAndroid, std::string_view left);
};

}
