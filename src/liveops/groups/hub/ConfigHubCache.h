#pragma once
// The hub's first-level cache: every group that the server has sent for a module, encrypted in the preferences. An
// entry is read from there once; one that cannot be read counts as absent.
#include <string>
#include <string_view>

#include "liveops/groups/hub/MetaData.h"
#include "platform/data/OrderedMap.h"

namespace Game {

struct CacheGroup {
    Field<MetaData> metaData{"MetaData"};
    Field<std::string> JsonData{"JsonData"};

    std::string ToString() const;
};

struct CacheModule {
    Field<std::string> Guid{"Guid"};
    Field<int> GroupIdSpecified{"GroupIdSpecified"};  // the group that the server last assigned
    Field<OrderedMap<int, CacheGroup>> Groups{"Groups"};

    const CacheGroup* GetCacheGroupSpecified() const { return Groups.Find(GroupIdSpecified); }
    std::string ToString() const;
};

class ConfigHubCache {
public:
    // Whether the server assigned a group to the player, or the client asked for it by its id.
    enum class Origin { Assigned, Requested };

    // The pointers hold until the next call.
    CacheModule* Find(std::string_view guid);
    // A negative id stands for the assigned group. A group older than `minVersion` clears the whole entry.
    const CacheGroup* FindGroup(std::string_view guid, int groupId, int minVersion);

    // Returns false for a group without data, or one older than `minVersion` or than the cached one.
    bool Update(std::string_view guid, const CacheGroup& group, int minVersion, Origin origin);
    void Clear(std::string_view guid, std::string_view reason = "unknown");

private:
    OrderedMap<std::string, CacheModule> cacheModules;  // by preferences key
};

}
