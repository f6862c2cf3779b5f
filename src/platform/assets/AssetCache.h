#pragma once
// Keeps what Assets has loaded for a while, so that a sound that is played again and again is read only once. An entry
// ages from the moment it was added, and old ones go when a load finds nothing here. Assets::FreeUnused and
// Assets::Clear empty the cache. Main thread only.
#include <string>
#include <string_view>

#include "platform/assets/Asset.h"

namespace Platform {

// Where an asset lies. Both names are in lower case.
struct AssetPlace {
    std::string bundle, asset;

    // "Configs/Merge/mergeitem" is the asset mergeitem in the bundle configs/merge.ab.
    static AssetPlace Of(std::string_view path);
    auto operator<=>(const AssetPlace&) const = default;
};

class AssetCache {
public:
    static constexpr double DefaultDuration = 120;  // seconds

    static void SetObjectCacheDuration(double seconds);
    static void SetAlwaysCache(bool always);  // while it is set, no entry ages
    static void RemoveCacheByPath(std::string_view path);

private:
    friend class Assets;

    static Asset Find(const AssetPlace& place, AssetKind kind);
    static void Add(const AssetPlace& place, const Asset& asset);
    static void RemoveBundle(std::string_view bundle);
    static void Clear();
};

}
