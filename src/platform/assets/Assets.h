#pragma once
// Assets by path, wherever they lie: "Prefabs/Common/UIPopupNotice" is the asset uipopupnotice in the bundle
// prefabs/common.ab. The folders given at start-up are searched in order: downloads first, then what was shipped. A
// damaged download is deleted and the shipped file serves, until the next update brings the download again.
//
//   SpritePtr apple = Assets::FindSprite("MergeIconAtlas/item_11002");
//   SpritePtr panel = Assets::FindSprite("panel");  // without an atlas: the common one
//   auto table = Assets::Load<TextAsset>("configs/merge/mergeitem");
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/assets/Atlas.h"

namespace Platform {

class Assets {
public:
    static void SetFolders(std::vector<std::string> folders);
    // How many pixels a layout unit has on the screen: decides between the two sizes of each atlas. When it grows, what
    // is already shown becomes sharper too, a moment later. The screen says it itself.
    static void SetPixelsPerUnit(float pixels);
    static bool PrefersLargeAtlases();
    static void AllowLargeAtlases(bool allowed);  // before the first is loaded; allowed unless somebody objects

    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return Load(path, KindOf<T>).template As<T>();
    }
    static Asset Load(std::string_view path, AssetKind kind);
    // An asset in use calls back before this returns; any other does so in a later frame.
    static void LoadInBackground(std::string_view path, AssetKind kind, std::function<void(Asset)> loaded);

    // None, with a log line, when there is none. A size that is missing is replaced by the other.
    static std::shared_ptr<Atlas> FindAtlas(std::string_view name);
    static SpritePtr FindSprite(std::string_view atlasAndName);
    static SpritePtr FindSprite(std::string_view atlas, std::string_view name);

    // A bundle's file was replaced by a newer one: the next load reads that. Assets in use stay as they are.
    static void Forget(std::string_view bundle);
    // "configs/merge.ab"; none when no folder has it. Opened once.
    static std::shared_ptr<class Bundle> FindBundle(const std::string& name);

    // At loading and on low memory: closes bundles and forgets atlases that nobody uses.
    static void FreeUnused();
};

}
