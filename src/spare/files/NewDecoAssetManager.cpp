#include "spare/files/NewDecoAssetManager.h"

#include <cctype>
#include <filesystem>

#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/draw/PictureFile.h"
#include "platform/net/Http.h"
#include "platform/time/Timers.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/PathManager.h"
#include "sdk/online/Texture2DFactory.h"
#include "spare/files/CustomDownloadSubsystem.h"

namespace Game {

namespace {

constexpr double CleanInterval = 3;
constexpr size_t SavedAssetOnClean = 3;
constexpr int ParallelDownloads = 4;
constexpr unsigned LargestImageEdge = 4096;  // pixels

Asset LoadFromBundle(const std::string& filePath, AssetKind kind) {
    BundlePtr bundle = Bundle::Open(FilePathTools::GetBundleLoadPath(filePath));
    Asset asset = bundle ? bundle->Load(std::filesystem::path(filePath).stem().string(), kind) : Asset();
    if (!asset) Log::Error("{0}._LoadAsset error : bundle file name = {1}", "NewDecoAssetManager", filePath);
    return asset;
}

Asset LoadFromImage(const std::string& filePath) {
    std::string file = Files::Read(FilePathTools::GetBundleLoadPath(filePath)).value_or("");
    return WholeSprite(Sdk::Texture2DFactory::Instance().CreateTexture(filePath, file, LargestImageEdge));
}

}

void NewDecoAssetManager::Init() {
    ClearDownloadDir();
    Every(this, "clean", CleanInterval, CleanInterval, [this] { CleanUnusedAsset(SavedAssetOnClean); });
    DownloadManager::Instance().SetMaxDownloadsCount(ParallelDownloads);
}

// --- The path file

void NewDecoAssetManager::DownPathFile(Callback<bool> callback) {
    auto onDownloaded = [this, callback](bool success) { callback(success && LocalLoadPathFile()); };
    auto onMd5 = [this, onDownloaded](const std::string& md5) {
        if (md5.empty()) return onDownloaded(false);
        auto local = Md5OfFile(FilePathTools::GetBundleLoadPath(PathManager::dynPathFile));
        if (local && Hex(*local) == md5) return onDownloaded(true);
        DownResources(PathManager::dynPathFile, md5, {this, onDownloaded});
    };
    FetchMd5(PathManager::dynPathFile, {this, onMd5});
}

bool NewDecoAssetManager::LocalLoadPathFile() {
    auto text = Files::Read(FilePathTools::GetBundleLoadPath(PathManager::dynPathFile));
    OrderedMap<std::string, ResProp> entries;
    if (!text || !ReadJson(*text, entries, {.source = PathManager::dynPathFile})) return false;
    for (const auto& [key, entry] : entries) {
        if (entry.path.empty()) continue;
        if (Files::IsPlain(entry.path))
            pathFile[key] = entry.path;
        else
            Log::Error("the path of the resource {0} leaves the download folder", key);
    }
    Log::Info("end load pathfile");
    return true;
}

// Returns an empty text, with a warning, for an unknown key.
std::string NewDecoAssetManager::GetFilePath(const std::string& resKey) const {
    std::string path = resKey.empty() ? "" : pathFile.Get(ToLower(resKey));
    if (path.empty()) Log::Warning("缺少资源: {0}", resKey);
    return path;
}

// --- Loading

NewDecoAssetManager::Handle NewDecoAssetManager::LoadJpeg(const std::string& resKey, ResObject::OnReady callback) {
    return Load(resKey, AssetKind::Sprite, std::move(callback));
}

NewDecoAssetManager::Handle NewDecoAssetManager::Load(const std::string& resKey, AssetKind kind,
                                                      ResObject::OnReady callback) {
    auto handle = std::make_shared<ResObject>(callback);
    if (auto loaded = allRes.Get(resKey)) {
        handle->Load(loaded);
        return handle;
    }
    std::string path = GetFilePath(resKey);
    if (path.empty()) {
        callback(nullptr);
        return nullptr;
    }
    auto onDownloaded = [=, this, weak = std::weak_ptr(handle)](bool success) {
        Handle waiting = weak.lock();
        bool isImage = kind == AssetKind::Sprite && !path.ends_with(".ab");
        if (!success || (!isImage && (!waiting || waiting->Disposed()))) return;
        auto data = BuildAssetData(resKey, isImage ? LoadFromImage(path) : LoadFromBundle(path, kind));
        if (waiting) waiting->Load(data);
    };
    DownloadFile(path, {this, onDownloaded});
    return handle;
}

std::shared_ptr<AssetData> NewDecoAssetManager::BuildAssetData(const std::string& resKey, Asset asset) {
    std::shared_ptr<AssetData>& data = allRes[resKey];
    if (!data) data = std::make_shared<AssetData>();
    data->resKey = resKey;
    data->asset = std::move(asset);
    return data;
}

void NewDecoAssetManager::LoadDummyMaterialAssetBundle() {
    if (std::string path = GetFilePath(PathManager::DummyMaterialBundleName); !path.empty()) Assets::FindBundle(path);
}

// --- Downloading

void NewDecoAssetManager::Download(const std::string& resKey, Callback<bool> callback) {
    std::string path = GetFilePath(resKey);
    if (path.empty()) return callback(false);
    DownloadFile(path, std::move(callback));
}

void NewDecoAssetManager::DownloadFile(const std::string& filePath, Callback<bool> callback) {
    if (FilePathTools::IsFileExists(filePath)) return callback(true);
    auto onMd5 = [=, this](const std::string& md5) {
        if (md5.empty()) return callback(false);
        DownResources(filePath, md5, callback);
    };
    FetchMd5(filePath, {this, onMd5});
}

// Calls back with an empty text when the checksum cannot be had.
void NewDecoAssetManager::FetchMd5(const std::string& filePath, Callback<const std::string&> callback) {
    std::string url = Format("{0}/{1}/{2}", FilePathTools::AssetBundleDownloadPath(), PathManager::dynSubPath,
                             std::filesystem::path(filePath).replace_extension(".txt").string());
    auto onAnswer = [callback](bool success, const HttpAnswer* answer) {
        std::string md5 = success ? answer->body : "";
        std::erase_if(md5, [](unsigned char letter) { return std::isspace(letter); });
        callback(md5);
    };
    CustomDownloadSubsystem::Instance().Download(url, {this, onAnswer});
}

void NewDecoAssetManager::DownResources(const std::string& filePath, const std::string& md5, Callback<bool> callback) {
    auto onEnded = [callback](const DownloadInfo& file) {
        if (file.result != DownloadResult::Success) Log::Warning("下载失败");
        callback(file.result == DownloadResult::Success);
    };
    DownloadManager::Instance().DownloadInSeconds(PathManager::dynSubPath, filePath, md5, {this, onEnded}, nullptr);
}

// --- Cleaning

void NewDecoAssetManager::CleanUnusedAsset(size_t saveCount) {
    std::vector<std::shared_ptr<AssetData>> unused;
    for (const auto& [key, data] : allRes)
        if (data->refCount < 1) unused.push_back(data);
    if (unused.size() <= saveCount) return;
    std::ranges::stable_sort(unused, {}, &AssetData::lastUsingTime);
    unused.resize(unused.size() - saveCount);
    for (const auto& data : unused) allRes.Remove(data->resKey);
    unused.clear();
    Assets::FreeUnused();
}

void NewDecoAssetManager::ClearDownloadDir() {
    for (const char* folder : {"ui/remotedyn", "scene/remotedyn"})
        Files::Delete(FilePathTools::GetBundleLoadPath(folder));
    allRes.Clear();
}

}
