/*
 * Holds strong references to loaded assets in one process-wide map keyed by bundle and asset name.
 * Find answers from the map, and only a miss sweeps out aged entries; Add then stores what the
 * caller loaded.
 */
#include "platform/assets/AssetCache.h"

#include <algorithm>
#include <map>

#include "platform/core/Clock.h"
#include "platform/core/Letters.h"

namespace Platform {

namespace {

// A longer text is a table, which its reader parses once.
constexpr size_t LongestCachedText = 64 << 10;

struct CachedAsset {
    Asset asset;
    double addedAt;
};

struct CacheState {
    std::map<AssetPlace, CachedAsset> entries;
    double duration = AssetCache::DefaultDuration;
    double oldest = 0;  // No entry was added before this time.
    bool always = false;
};

CacheState& Cached() {
    static CacheState state;
    return state;
}

void RemoveOldEntries() {
    CacheState& cache = Cached();
    const double now = Clock::RealTime();
    // `oldest` is a lower bound: removals may leave it too early, which costs a needless scan but
    // never skips a due one.
    if (cache.always || now - cache.oldest <= cache.duration) return;
    std::erase_if(cache.entries, [&](const auto& entry) { return now - entry.second.addedAt > cache.duration; });
    // With entries added at 100 and 200 and a duration of 120, a sweep at 230 drops the first and
    // sets this to 200, so the next scan waits until after 320.
    cache.oldest = now;
    for (const auto& [place, entry] : cache.entries) cache.oldest = std::min(cache.oldest, entry.addedAt);
}

}

AssetPlace AssetPlace::Of(std::string_view path) {
    std::string lower = ToLower(path);
    std::ranges::replace(lower, '\\', '/');
    size_t slash = lower.rfind('/');
    if (slash == lower.npos) return {".ab", lower};
    return {lower.substr(0, slash) + ".ab", lower.substr(slash + 1)};
}

void AssetCache::SetObjectCacheDuration(double seconds) {
    Cached().duration = seconds;
}

void AssetCache::SetAlwaysCache(bool always) {
    Cached().always = always;
}

void AssetCache::RemoveCacheByPath(std::string_view path) {
    Cached().entries.erase(AssetPlace::Of(path));
}

Asset AssetCache::Find(const AssetPlace& place, AssetKind kind) {
    auto found = Cached().entries.find(place);
    // A hit is returned even past its duration. Another kind counts as a miss, and a later Add at
    // that place replaces the entry.
    if (found != Cached().entries.end() && found->second.asset.Kind() == kind) return found->second.asset;
    RemoveOldEntries();
    return {};
}

void AssetCache::Add(const AssetPlace& place, const Asset& asset) {
    auto text = asset.As<TextAsset>();
    // Failed loads are not remembered, so they are tried again.
    if (!asset || (text && text->text.size() > LongestCachedText)) return;
    const double now = Clock::RealTime();
    Cached().entries[place] = {asset, now};
    Cached().oldest = std::min(Cached().oldest, now);
}

void AssetCache::RemoveBundle(std::string_view bundle) {
    // Compares exactly, so the name must be in lower case.
    std::erase_if(Cached().entries, [bundle](const auto& entry) { return entry.first.bundle == bundle; });
}

void AssetCache::Clear() {
    Cached().entries.clear();
}

}
