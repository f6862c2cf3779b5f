#include "platform/assets/Assets.h"

#include <sys/stat.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <set>
#include <utility>

#include "platform/assets/AssetCache.h"
#include "platform/assets/AtlasConfigController.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Tree.h"

namespace Platform {

namespace {

constexpr const char* CommonAtlas = "CoomonAtlas";
const std::string DamagedKey = "Damaged ";  // and the name of a shipped bundle
constexpr float SharpFrom = 1.25f;          // the pixel density above which large atlases are used

struct Loaded {
    std::shared_ptr<Atlas> atlas;
    bool large = false;
    std::string bundle;
};

struct State {
    std::vector<std::string> folders;
    std::set<std::string> withheld;                         // bundles that do not count in the last folder
    std::map<std::string, BundlePtr, std::less<>> bundles;  // open ones, by name
    std::set<std::string> damaged;                          // paths of files that are not to be opened again
    std::set<std::string> refused;                          // paths of downloads that lack what they should hold
    std::set<std::string> wholeDownloads;                   // names of bundles whose downloads were found whole
    Assets::DownloadCheck isAsListed = [](auto&, auto&) { return std::nullopt; };
    std::set<std::string> comparedDownloads;             // names of bundles of which that was asked
    std::set<std::string> damagedShipped;                // names of shipped bundles of which a part is lost
    std::map<std::string, Loaded, std::less<>> atlases;  // by name
    std::set<std::string, std::less<>> missing;          // atlases and sprites that have been logged
    std::vector<std::string> atlasFolders{"spriteatlas/"};
    float pixelsPerUnit = 1;
    bool largeAllowed = true;
};
State& Self() {
    static State state;
    return state;
}

bool Exists(const std::string& path) {
    struct stat info {};
    return stat(path.c_str(), &info) == 0;
}

// Returns false also while too many files are open, or while the phone is locked.
bool CanBeOpened(const std::string& path) {
    return std::ifstream(path).is_open();
}

// Another bundle in its place is as useless as a damaged one.
BundlePtr Open(const std::string& path, const std::string& name) {
    BundlePtr bundle = Bundle::Open(path);
    if (!bundle || bundle->Name() == name || Self().isAsListed(name, path).value_or(false)) return bundle;
    Log::Error("{0} is another asset bundle: {1}", path, bundle->Name());
    return nullptr;
}

// Returns the path of a download that may be read, or an empty text.
std::string DownloadOf(const std::string& name) {
    for (size_t i = 0; i + 1 < Self().folders.size(); ++i)
        if (std::string path = Self().folders[i] + "/" + name;
            !Self().damaged.contains(path) && !Self().refused.contains(path) && Exists(path))
            return path;
    return "";
}

// Deletes a damaged download, or at least never reads it again if the disk refuses. One that cannot be opened may be
// whole, and stays for the next start. Returns false for a shipped file, which has no fallback.
bool DropDownload(const std::string& name) {
    if (const std::string path = DownloadOf(name); !path.empty()) {
        if (!CanBeOpened(path) || !Files::Delete(path)) Self().damaged.insert(path);
        Self().bundles.erase(name);
        return true;
    }
    // The next start remembers it: many a bundle is read only after the update.
    if (Self().damagedShipped.insert(name).second) {
        Preferences::SetText(DamagedKey + name, "True");
        Preferences::Flush();
    }
    return false;
}

// A download that has turned out to be damaged gives way to the file in the next folder.
BundlePtr FindBundle(const std::string& name, bool* damaged = nullptr) {
    auto known = Self().bundles.find(name);
    if (known != Self().bundles.end() &&
        (!known->second->IsDamaged() || Self().damagedShipped.contains(name) || !DropDownload(name)))
        return known->second;
    for (const std::string& folder : Self().folders) {
        if (&folder == &Self().folders.back() && Assets::IsWithheld(name)) break;
        if (&folder != &Self().folders.back() && Assets::IsBuiltIn(name)) continue;
        std::string path = folder + "/" + name;
        if (!Exists(path) || Self().refused.contains(path)) continue;
        if (!Self().damaged.contains(path)) {
            if (BundlePtr bundle = Open(path, name)) return Self().bundles[name] = bundle;
            if (DropDownload(name)) continue;
            Self().damaged.insert(path);  // so that it is logged only once
        }
        if (damaged) *damaged = true;
    }
    return nullptr;
}

Asset LoadFrom(const std::string& name, std::string_view asset, AssetKind kind, bool* damaged = nullptr) {
    BundlePtr bundle = FindBundle(name, damaged), next;
    for (; bundle; bundle = next) {
        Asset loaded = bundle->Load(asset, kind);
        next = bundle->IsDamaged() ? FindBundle(name, damaged) : bundle;
        if (next == bundle) return loaded;
    }
    return {};
}

bool DropOlderDownload(const std::string& name) {
    const std::string path = DownloadOf(name);
    if (path.empty() || !Self().comparedDownloads.insert(name).second) return false;
    if (Self().isAsListed(name, path).value_or(true)) return false;
    Log::Error("{0} is another version than the one that was downloaded", path);
    return DropDownload(name);
}

// Returns the path of one size of an atlas.
std::string AtlasPath(const std::string& name, bool large) {
    if (name.find('/') != name.npos) return name + (large ? "/hd" : "/sd");
    const std::string file = name + (large ? "/hd/" : "/sd/") + name;
    for (const std::string& folder : Self().atlasFolders)
        if (FindBundle(AssetPlace::Of(folder + file).bundle)) return folder + file;
    const AtlasPathNode* node = AtlasConfigController::Instance().GetAtlasPath(name);
    if (!node) return Self().atlasFolders.front() + file;
    return large ? node->HdPath : node->SdPath;
}

bool HasAtlas(const std::string& name, bool large) {
    return FindBundle(AssetPlace::Of(AtlasPath(name, large)).bundle) != nullptr;
}

// Returns whether what was read from `source` may be used: it is still the current bundle, and whole so far.
bool IsSound(const BundlePtr& current, const std::weak_ptr<Bundle>& source) {
    return current && current == source.lock() && !current->IsDamaged();
}

// Drops a bundle and the atlases that came out of it.
void Drop(const std::string& bundle) {
    std::erase_if(Self().atlases,

                  [&](const auto& entry) { return entry.second.bundle == bundle || entry.second.bundle.empty(); });
    Self().bundles.erase(bundle);
}

Loaded LoadAtlas(std::string_view name, bool large, bool* damaged = nullptr) {
    auto [bundle, asset] = AssetPlace::Of(AtlasPath(std::string(name), large));
    return {LoadFrom(bundle, asset, AssetKind::Atlas, damaged).As<Atlas>(), large, bundle};
}

}

bool IsShippedBundleDamaged(const std::string& name) {
    return Preferences::Has(DamagedKey + name);
}

bool IsBundleDownloaded(const std::string& name) {
    const std::string path = DownloadOf(name);
    if (path.empty()) return false;
    if (Self().bundles.contains(name) || Self().wholeDownloads.contains(name)) return true;
    if (!Open(path, name)) {
        if (!CanBeOpened(path)) return true;  // for the moment; it may be whole
        DropDownload(name);
        return IsBundleDownloaded(name);  // an older folder may have another
    }
    Self().wholeDownloads.insert(name);
    return true;
}

void Assets::SetFolders(std::vector<std::string> folders) {
    Self().folders = std::move(folders);
    Self().withheld.clear();
    AssetCache::Clear();
    Self().bundles.clear();
    Self().damaged.clear();
    Self().refused.clear();
    Self().wholeDownloads.clear();
    Self().comparedDownloads.clear();
    Self().damagedShipped.clear();
    Self().atlases.clear();
    Self().missing.clear();
    Self().atlasFolders.resize(1);
    AtlasConfigController::Forget();
}

void Assets::Withhold(const std::vector<std::string>& bundles) {
    Self().withheld = {bundles.begin(), bundles.end()};
}

bool Assets::IsWithheld(const std::string& bundle) {
    return Self().withheld.contains(bundle);
}

bool Assets::IsBuiltIn(std::string_view bundle) {
    return EqualIgnoringCase(bundle, "settings.ab") || EqualIgnoringCase(bundle, "versionfile.ab") ||
           EqualIgnoringCase(bundle, "ua.ab");  // a web view runs its script
}

void Assets::SetDownloadCheck(DownloadCheck isAsListed) {
    Self().isAsListed = std::move(isAsListed);
}

bool Assets::PrefersLargeAtlases() {
    return Self().largeAllowed && Self().pixelsPerUnit >= SharpFrom;
}
void Assets::AllowLargeAtlases(bool allowed) {
    Self().largeAllowed = allowed;
}

void Assets::SetPixelsPerUnit(float pixels) {
    Self().pixelsPerUnit = pixels;
    // Never switches back to the small size: the large one is already loaded and looks fine at any scale.
    if (!PrefersLargeAtlases()) return;
    for (auto& [name, loaded] : Self().atlases) {
        if (loaded.large || !HasAtlas(name, true)) continue;
        const std::string path = AtlasPath(name, true), file = AssetPlace::Of(path).bundle;
        const Loaded small = std::exchange(loaded, {loaded.atlas, true, file});
        std::weak_ptr<Bundle> source = FindBundle(file);
        // The switch is delayed so that resizing the window stays smooth.
        LoadInBackground(path, AssetKind::Atlas, [=, name = name](const Asset& sharper) {
            const BundlePtr bundle = FindBundle(file);
            if (sharper && IsSound(bundle, source)) {
                small.atlas->ChangePictures(*sharper.As<Atlas>());
                return Tree::MarkDirty();
            }
            // A damaged download has given way to what was shipped, if there is such a file.
            auto known = Self().atlases.find(name);
            if (bundle == source.lock() || known == Self().atlases.end() || known->second.atlas != small.atlas) return;
            known->second = small;
            SetPixelsPerUnit(Self().pixelsPerUnit);
        });
    }
}

Asset Assets::Load(std::string_view path, AssetKind kind) {
    const AssetPlace place = AssetPlace::Of(path);
    if (Asset cached = AssetCache::Find(place, kind)) return cached;
    Asset loaded = LoadFrom(place.bundle, place.asset, kind);
    if (!loaded && kind == AssetKind::View && DropOlderDownload(place.bundle)) {
        AssetCache::RemoveBundle(place.bundle);
        loaded = LoadFrom(place.bundle, place.asset, kind);
    }
    // This is no error here, because callers also ask for optional assets. They report what they cannot do without.
    if (!loaded) Log::Debug("Asset not found at path:{0}", path);
    AssetCache::Add(place, loaded);
    return loaded;
}

Asset Assets::Load(std::string_view path, AssetKind kind, std::string_view assetDeepPath) {
    if (assetDeepPath.empty()) return Load(path, kind);
    auto normalized = [](std::string_view text) {
        std::string lower = ToLower(text);
        std::ranges::replace(lower, '\\', '/');
        return lower;
    };
    size_t deep = normalized(path).rfind("/" + normalized(assetDeepPath));
    if (deep == path.npos) {
        Log::Error("{0} is no part of the path {1}", assetDeepPath, path);
        return {};
    }
    return Load(std::string(path.substr(0, deep + 1)) + AssetPlace::Of(path).asset, kind);
}

void Assets::LoadInBackground(std::string_view path, AssetKind kind, std::function<void(Asset)> loaded) {
    const AssetPlace place = AssetPlace::Of(path);
    if (Asset cached = AssetCache::Find(place, kind)) return loaded(cached);
    BundlePtr bundle = FindBundle(place.bundle);
    if (!bundle) return RunOnMain([loaded = std::move(loaded)] { loaded({}); });
    bundle->LoadInBackground(place.asset, kind, [=, source = std::weak_ptr(bundle)](Asset asset) {
        // Atlases have a list of their own. A download may have replaced the bundle meanwhile.
        auto open = Self().bundles.find(place.bundle);
        if (kind != AssetKind::Atlas && open != Self().bundles.end() && open->second == source.lock())
            AssetCache::Add(place, asset);
        loaded(std::move(asset));
    });
}

std::shared_ptr<Atlas> Assets::FindAtlas(std::string_view name) {
    auto known = Self().atlases.find(name);
    if (known != Self().atlases.end()) return known->second.atlas;
    bool large = PrefersLargeAtlases();
    bool damaged = false;
    Loaded loaded = LoadAtlas(name, large, &damaged);
    if (!loaded.atlas) loaded = LoadAtlas(name, !large, &damaged);
    if (!loaded.atlas && Self().missing.emplace(name).second) Log::Error("SpriteAtlas Path Error:{0}", name);
    if (!loaded.atlas && damaged) loaded = {.atlas = Atlas::Damaged(), .large = true};
    if (!loaded.atlas) return nullptr;
    return Self().atlases.emplace(name, std::move(loaded)).first->second.atlas;
}

SpritePtr Assets::FindSprite(std::string_view atlasAndName) {
    size_t slash = atlasAndName.rfind('/');
    if (slash == atlasAndName.npos) return FindSprite(CommonAtlas, atlasAndName);
    return FindSprite(atlasAndName.substr(0, slash), atlasAndName.substr(slash + 1));
}

SpritePtr Assets::FindSprite(std::string_view atlasName, std::string_view name) {
    auto atlas = FindAtlas(atlasName);
    SpritePtr sprite = atlas ? atlas->Find(name) : nullptr;
    if (atlas && !sprite && Self().missing.insert(Format("{0}/{1}", atlasName, name)).second)
        Log::Warning("sprite load error, atlas : {0}, sprite name : {1}", atlasName, name);
    return sprite;
}

void Assets::AddAtlasPrefix(std::string folder) {
    Self().atlasFolders.push_back(std::move(folder));
}

std::vector<std::string> Assets::GetAllCachedAtlasName() {
    std::vector<std::string> names;
    for (const auto& [name, loaded] : Self().atlases) names.push_back(name.substr(name.rfind('/') + 1));
    return names;
}

void Assets::LoadAtlasInBackground(std::string_view name, std::function<void()> ready) {
    if (Self().atlases.contains(name)) return ready();
    bool large = PrefersLargeAtlases();
    if (!HasAtlas(std::string(name), large)) large = !large;
    std::string path = AtlasPath(std::string(name), large);
    std::string file = AssetPlace::Of(path).bundle;
    std::weak_ptr<Bundle> source = FindBundle(file);
    LoadInBackground(path, AssetKind::Atlas, [=, name = std::string(name)](const Asset& atlas) {
        // A damaged file is left to FindAtlas, which knows the fallbacks, and so is one that was replaced meanwhile.
        if (atlas && IsSound(FindBundle(file), source))
            Self().atlases.emplace(name, Loaded{atlas.As<Atlas>(), large, file});
        ready();
    });
}

void Assets::ReleaseAtlas(std::string_view name) {
    if (auto known = Self().atlases.find(name); known != Self().atlases.end()) {
        const std::string bundle = known->second.bundle;
        AssetCache::RemoveBundle(bundle);
        Drop(bundle);
    }
}

void Assets::Release(std::string_view path) {
    const std::string bundle = AssetPlace::Of(path).bundle;
    AssetCache::RemoveBundle(bundle);
    Drop(bundle);
}

void Assets::Forget(std::string_view bundle) {
    AssetCache::RemoveBundle(ToLower(bundle));
    Drop(ToLower(bundle));
    Self().damaged.clear();
    Self().refused.clear();
    Self().wholeDownloads.erase(ToLower(bundle));
    Self().comparedDownloads.erase(ToLower(bundle));
    Self().damagedShipped.erase(ToLower(bundle));
    Preferences::Delete(DamagedKey + ToLower(bundle));
}

bool Assets::RefuseDownload(std::string_view path) {
    const std::string bundle = AssetPlace::Of(path).bundle, download = DownloadOf(bundle);
    if (download.empty()) return false;
    Log::Warning("the download of {0} lacks {1}", bundle, path);
    AssetCache::RemoveBundle(bundle);
    Drop(bundle);
    Self().refused.insert(download);
    return true;
}

std::shared_ptr<Bundle> Assets::FindBundle(const std::string& name) {
    return Platform::FindBundle(name);
}

void Assets::FreeUnused() {
    AssetCache::Clear();
    std::erase_if(Self().bundles, [](const auto& entry) { return !entry.second->IsInUse(); });
    std::erase_if(Self().atlases, [](const auto& entry) { return !entry.second.atlas->IsInUse(); });
}

void Assets::Clear() {
    AssetCache::Clear();
    Self().bundles.clear();
    Self().damaged.clear();
    Self().wholeDownloads.clear();
}

}
