#pragma once
// Loads assets by path: "Prefabs/Common/UIPopupNotice" is the asset uipopupnotice in the bundle prefabs/common.ab.
// Downloads are searched before shipped files. A damaged download is deleted, and the shipped file is used until the
// next update fetches it again. The build's settings and its list of bundles come from the shipped files only.
//
//   SpritePtr apple = Assets::FindSprite("MergeIconAtlas/item_11002");
//   SpritePtr panel = Assets::FindSprite("panel");  // without an atlas: the common one
//   auto table = Assets::Load<TextAsset>("configs/merge/mergeitem");
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/assets/Atlas.h"

namespace Platform {

class Assets {
public:
    static void SetFolders(std::vector<std::string> folders);
    // Treats these bundles as if they had not been shipped. A development build's folder holds all bundles, because
    // the local resource server serves it too.
    static void Withhold(const std::vector<std::string>& bundles);
    static bool IsWithheld(const std::string& bundle);
    static bool IsBuiltIn(std::string_view bundle);  // true if no download may replace it
    // Sets who knows the digests of bundles, and says nothing of those that no list tells about. A download that lacks
    // a view is compared once, since it may be an older version, and is dropped like a damaged one if it differs. So is
    // a file that calls itself another bundle: one from a library that several games share keeps its own name.
    using DownloadCheck = std::function<std::optional<bool>(const std::string& bundle, const std::string& path)>;
    static void SetDownloadCheck(DownloadCheck isAsListed);
    // Sets the screen's pixel density, which selects the small or large atlases. When it grows, sprites on screen
    // switch to the large ones shortly afterwards. Screen calls this.
    static void SetPixelsPerUnit(float pixels);
    static bool PrefersLargeAtlases();
    static void AllowLargeAtlases(bool allowed);  // applies to the atlases loaded from now on; true by default

    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return Load(path, KindOf<T>).template As<T>();
    }
    static Asset Load(std::string_view path, AssetKind kind);
    // Loads an asset from a folder below its bundle's. `assetDeepPath` is the end of the path from that folder on.
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path, std::string_view assetDeepPath) {
        return Load(path, KindOf<T>, assetDeepPath).template As<T>();
    }
    static Asset Load(std::string_view path, AssetKind kind, std::string_view assetDeepPath);
    // Calls back immediately if the asset is already loaded, otherwise in a later frame.
    static void LoadInBackground(std::string_view path, AssetKind kind, std::function<void(Asset)> loaded);

    // These log once and return null if the name is unknown. If one size of an atlas is missing, the other is used.
    // An atlas whose name is a path is the bundle of that path, which holds both sizes. Others are looked for in
    // the atlas folders, then in AtlasConfigController. A missing atlas is looked for on every call.
    static std::shared_ptr<Atlas> FindAtlas(std::string_view name);
    static SpritePtr FindSprite(std::string_view atlasAndName);
    static SpritePtr FindSprite(std::string_view atlas, std::string_view name);
    static void AddAtlasPrefix(std::string folder);  // a further atlas folder beside "SpriteAtlas/"
    static std::vector<std::string> GetAllCachedAtlasName();

    // Reads an atlas on a worker, so that FindAtlas is quick afterwards. `ready` also runs if there is no such atlas.
    static void LoadAtlasInBackground(std::string_view name, std::function<void()> ready);

    // These stop caching an atlas, or the bundle of an asset. The memory is freed when the last user lets go.
    static void ReleaseAtlas(std::string_view name);
    static void Release(std::string_view path);
    // Drops a cached bundle after its file was replaced. Assets that are in use stay valid.
    static void Forget(std::string_view bundle);
    // Returns the cached bundle of that name, such as "configs/merge.ab", or null if no folder has it.
    static std::shared_ptr<class Bundle> FindBundle(const std::string& name);

    // Reads no more in this run from the download in which that asset should lie: it is whole, but lacks what it should
    // hold. The shipped file takes its place. Returns false if there is no such download.
    static bool RefuseDownload(std::string_view path);

    // Closes unused bundles and atlases. It runs during loading and on low memory.
    static void FreeUnused();
    // Closes all bundles, so that the next loads read the files again. Atlases and assets in use stay.
    static void Clear();
};

}
