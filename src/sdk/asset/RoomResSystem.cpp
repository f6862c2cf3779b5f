#include "sdk/asset/RoomResSystem.h"

#include "platform/assets/Assets.h"
#include "platform/core/Letters.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/PathManager.h"
#include "sdk/core/EventManager.h"

namespace Sdk {

namespace {

bool IsCutOff() {
    return !APIManager::Instance().HasNetwork() || VersionManager::Instance().OfflineMode();
}

std::string PathFor(int roomResId, const char* path) {
    return Platform::Format(path, roomResId, roomResId);
}

void AddViewsAndPictures(RoomResSystem::Paths& paths, int roomResId, bool checkHash, RoomResSystem::AtlasSize size) {
    const std::string& group = AssetBundleEnum::RoomRes;
    for (const char* path : {PathManager::ROOM_NODE_JSON, PathManager::ROOM_PREFAB_PATH})
        paths[PathFor(roomResId, path)] = group;
    for (auto [large, small] : {std::pair(PathManager::ROOM_ATLAS_HD, PathManager::ROOM_ATLAS_SD),
                                {PathManager::ROOM_ICONATLAS_HD, PathManager::ROOM_ICONATLAS_SD}})
        paths[VersionManager::Instance().ChooseAtlas(group, PathFor(roomResId, large), PathFor(roomResId, small), size,
                                                     checkHash)] = group;
}

}

std::optional<std::vector<RoomResSystem::FileInfo>> RoomResSystem::GetRoomNeedDownloadRes(int roomId, bool checkHash,
                                                                                          AtlasSize size) {
    std::optional<int> roomResId = RoomResIds::Get().Of(roomId);
    if (!roomResId) return std::nullopt;
    Paths paths;
    for (const char* path :
         {PathManager::ROOM_ANIM_PATH, PathManager::ROOM_EFFECT_PATH, PathManager::ROOM_COMMON_MATERIAL_PATH,
          PathManager::ROOM_MATERIAL_PATH, PathManager::ROOM_SOUNDS_PATH})
        paths[PathFor(*roomResId, path)] = AssetBundleEnum::RoomRes;
    AddViewsAndPictures(paths, *roomResId, checkHash, size);
    return CheckNeedUpdateFile(paths, checkHash);
}

bool RoomResSystem::CanShowRoom(int roomId) {
    std::optional<int> roomResId = RoomResIds::Get().Of(roomId);
    if (!roomResId) return false;
    Paths paths;
    AddViewsAndPictures(paths, *roomResId, /*checkHash=*/false, AtlasSize::WhatIsHere);
    return CheckNeedUpdateFile(paths, /*checkHash=*/false).empty();
}

bool RoomResSystem::IsRoomOnDevice(int roomId) {
    return IsRoomResReady(roomId, /*checkHash=*/false) || (IsCutOff() && CanShowRoom(roomId));
}

std::vector<RoomResSystem::FileInfo> RoomResSystem::CheckNeedUpdateFile(const Paths& paths, bool checkHash,
                                                                        bool* remoteSuccess) {
    const VersionManager& versions = VersionManager::Instance();
    std::vector<FileInfo> files;
    if (remoteSuccess) *remoteSuccess = true;
    for (const auto& [path, group] : paths) {
        std::string bundle = Platform::ToLower(path) + ".ab";
        if (versions.IsHeld(group, bundle, checkHash)) continue;
        // Not every room has every kind of bundle.
        const AssetBundleInfo* offered = versions.GetRemoteVersion().Find(group, bundle);
        if (offered)
            files.push_back({bundle, offered->Md5, group});
        else if (remoteSuccess)
            *remoteSuccess = false;
    }
    return files;
}

VersionManager::UpdateFiles RoomResSystem::LocalSpriteAtlasFiles() {
    const VersionManager& versions = VersionManager::Instance();
    auto isUsed = [&](const std::string& bundle) {
        constexpr std::string_view small = "sd.ab";
        bool large = Platform::Assets::PrefersLargeAtlases();
        if (!bundle.ends_with(small)) return large;
        // Some atlases have only the small size.
        return !large || !versions.GetRemoteVersion().Find(bundle.substr(0, bundle.size() - small.size()) + "hd.ab");
    };
    VersionManager::UpdateFiles files;
    for (const auto& [bundle, md5] : versions.GetUpdateFilesDict(AssetBundleEnum::LocalSpriteAtlas))
        if (isUsed(bundle)) files[bundle] = md5;
    return files;
}

std::string RoomResSystem::WhyDownloadFailed() {
    if (IsCutOff()) return "UI_no_internet_tips";
    return FilePathTools::IsDiskFull() ? "UI_storagefull_notice_text" : "UI_download_resources_error";
}

void RoomResSystem::TipDownLoadError() {
    EventManager::Trigger(ConfirmWindowEvent{"&key." + WhyDownloadFailed()});
}

}
