#pragma once
// An asset bundle: one file that holds a folder's assets and is named after it in lower case. An open bundle costs only
// an index and a file handle. Releasing the last BundlePtr closes it and leaves loaded assets valid. Main thread only;
// background loads decode on workers.
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"

namespace Platform {

class BundleFile;
class Bundle;
using BundlePtr = std::shared_ptr<Bundle>;

// Decodes a bundle entry into an asset, or returns an empty one on failure. Each module registers the decoder for its
// kind at start-up.
using AssetMaker = std::function<Asset(const std::string& name, std::string bytes)>;
void SetAssetMaker(AssetKind kind, AssetMaker maker);

// True if a part of that shipped bundle could not be read, in this run or an earlier one. A download should then take
// its place.
bool IsShippedBundleDamaged(const std::string& name);
// Returns whether a download of that bundle is here. One that was cut short, because the battery died soon after it, is
// deleted instead, so that it can be fetched again before anybody needs it.
bool IsBundleDownloaded(const std::string& name);

class Bundle : public std::enable_shared_from_this<Bundle> {
public:
    // Sets the decryption key for all bundles. Call it before opening any; unencrypted bundles still open.
    static void SetKey(std::string key);

    // Logs and returns null if the file is missing or damaged. A file may be opened more than once.
    static BundlePtr Open(const std::string& path);
    static BundlePtr FromBytes(std::string bytes);

    explicit Bundle(std::shared_ptr<BundleFile> file);
    ~Bundle();

    const std::string& Name() const;  // "configs/merge.ab"
    bool IsInUse() const;             // true while it or any of its assets is referenced
    bool IsDamaged() const;           // true once reading an asset has failed
    std::vector<std::string> Names(AssetKind kind = AssetKind::Any) const;

    // Loads an asset by case-insensitive name, or returns an empty one. Loaded assets are shared, not read again.
    Asset Load(std::string_view name, AssetKind kind);
    template <class T>
    std::shared_ptr<T> Load(std::string_view name) {
        return Load(name, KindOf<T>).template As<T>();
    }
    // Calls back immediately if the asset is already loaded, otherwise in a later frame.
    void LoadInBackground(std::string_view name, AssetKind kind, std::function<void(Asset)> loaded);

private:
    struct Slot {
        AssetKind kind = AssetKind::Any;
        bool isDamaged = false;                           // so that it is logged only once
        std::weak_ptr<void> thing;                        // while somebody uses it
        std::shared_ptr<void> kept;                       // views and the like, until nobody uses the bundle
        std::vector<std::function<void(Asset)>> waiting;  // callbacks of the load in progress
    };
    Asset Find(int entry) const;
    std::string AtlasName() const;
    Asset Remember(int entry, Asset asset);

    std::shared_ptr<BundleFile> file;
    std::map<int, Slot> slots;
};

}
