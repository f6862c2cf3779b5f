#pragma once
// Loads decoration resources on demand by key. A path file on the resource server maps each key to a file, and each
// file has its MD5 beside it as a text. Resources that nobody holds are dropped after a while.
//
//   assets.DownPathFile({this, &Gallery::OnPathsKnown});
//   handle = assets.LoadJpeg("harvest", {this, [this](const ResObject* picture) { ... }});
//
// The lane does not use it, so the game does not register it. A feature that does adds it as a subsystem.
#include "framework/SubSystem.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"
#include "spare/files/ResObject.h"

namespace Game {

// An entry of the path file.
struct ResProp {
    Platform::Field<std::string> BatchName{"BatchName"};
    Platform::Field<std::string> path{"path"};  // below the download folder
};

class NewDecoAssetManager : public GlobalSystem<NewDecoAssetManager>, public IInitable {
public:
    using Handle = std::shared_ptr<ResObject>;

    void Init() override;

    // Brings the path file up to date and reads it. No key is known before that.
    void DownPathFile(Callback<bool> callback);

    // An unknown key calls back with null and returns null. After a failed download the handle stays empty.
    template <class T>
    Handle Load(const std::string& resKey, ResObject::OnReady callback) {
        return Load(resKey, KindOf<T>, std::move(callback));
    }
    Handle LoadJpeg(const std::string& resKey, ResObject::OnReady callback);  // a sprite from an image or a bundle
    void Download(const std::string& resKey, Callback<bool> callback);        // only fetches the key's file
    void LoadDummyMaterialAssetBundle();

    bool IsLoaded(const std::string& resKey) const { return allRes.Has(resKey); }
    void CleanUnusedAsset(size_t saveCount);  // keeps the most recently used of those that nobody holds
    void ClearDownloadDir();

private:
    Handle Load(const std::string& resKey, AssetKind kind, ResObject::OnReady callback);
    std::shared_ptr<AssetData> BuildAssetData(const std::string& resKey, Asset asset);
    std::string GetFilePath(const std::string& resKey) const;
    bool LocalLoadPathFile();
    void DownloadFile(const std::string& filePath, Callback<bool> callback);
    void FetchMd5(const std::string& filePath, Callback<const std::string&> callback);
    void DownResources(const std::string& filePath, const std::string& md5, Callback<bool> callback);

    OrderedMap<std::string, std::shared_ptr<AssetData>> allRes;
    OrderedMap<std::string, std::string> pathFile;  // by key in lower case
};

}
