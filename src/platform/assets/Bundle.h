#pragma once
// One bundle: a file named after a folder in lower case that holds the folder's assets. Open, it is an index and a file
// handle, so many may stay open. Closing it (letting go of the last BundlePtr) never hurts assets in use.
// Main thread only; reading and decoding in the background happens on workers.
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

// Turns the bytes of a bundle entry into an asset. Views, sounds, controllers and so on are made by their own modules;
// each says how at start-up. An asset that cannot be made is none.
using AssetMaker = std::function<Asset(const std::string& name, std::string bytes)>;
void SetAssetMaker(AssetKind kind, AssetMaker maker);

class Bundle : public std::enable_shared_from_this<Bundle> {
public:
    // Ciphers all bundles of this run; set before the first is opened. Plain bundles open nevertheless.
    static void SetKey(std::string key);

    // None, with a log line, when there is no such file or it is damaged. Opening a file again is fine.
    static BundlePtr Open(const std::string& path);
    static BundlePtr FromBytes(std::string bytes);
    // Calls back in a later frame, always.
    static void OpenInBackground(const std::string& path, std::function<void(BundlePtr)> opened);

    explicit Bundle(std::shared_ptr<BundleFile> file);
    ~Bundle();

    const std::string& Name() const;  // "configs/merge.ab"
    bool IsInUse() const;             // or any of its assets
    bool IsDamaged() const;           // some asset was, when it was read
    std::vector<std::string> Names(AssetKind kind = AssetKind::Any) const;

    // By name in any letter case, and kind; none when there is none. Assets in use are shared, not read again.
    Asset Load(std::string_view name, AssetKind kind);
    template <class T>
    std::shared_ptr<T> Load(std::string_view name) {
        return Load(name, KindOf<T>).template As<T>();
    }
    // An asset in use calls back before this returns; any other does so in a later frame.
    void LoadInBackground(std::string_view name, AssetKind kind, std::function<void(Asset)> loaded);

private:
    struct Slot {
        AssetKind kind = AssetKind::Any;
        bool isDamaged = false;                           // said once is enough
        std::weak_ptr<void> thing;                        // while somebody uses it
        std::shared_ptr<void> kept;                       // views and the like, until nobody uses the bundle
        std::vector<std::function<void(Asset)>> waiting;  // for the reading under way
    };
    Asset Find(int entry) const;
    std::string AtlasName() const;
    Asset Remember(int entry, Asset asset);

    std::shared_ptr<BundleFile> file;
    std::map<int, Slot> slots;
};

}
