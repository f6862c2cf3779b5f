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

using Kinds = std::initializer_list<const char*>;

// Of these kinds, in their order, and then the atlases.
RoomResSystem::Paths PathsOf(int roomResId, Kinds kinds, bool checkHash, RoomResSystem::AtlasSize size) {
    const std::string& group = AssetBundleEnum::RoomRes;
    RoomResSystem::Paths paths;
    for (const char* path : kinds) paths[PathFor(roomResId, path)] = group;
    for (auto [large, small] : {std::pair(PathManager::ROOM_ATLAS_HD, PathManager::ROOM_ATLAS_SD),
                                {PathManager::ROOM_ICONATLAS_HD, PathManager::ROOM_ICONATLAS_SD}})
        paths[VersionManager::Instance().ChooseAtlas(group, PathFor(roomResId, large), PathFor(roomResId, small), size,
                                                     checkHash)] = group;
    return paths;
}

}

std::optional<std::vector<RoomResSystem::FileInfo>> RoomResSystem::GetRoomNeedDownloadRes(int roomId, bool checkHash,
                                                                                          AtlasSize size) {
    std::optional<int> roomResId = RoomResIds::Get().Of(roomId);
    if (!roomResId) return std::nullopt;
    const Kinds kinds = {
        PathManager::ROOM_ANIM_PATH,  PathManager::ROOM_EFFECT_PATH, PathManager::ROOM_COMMON_MATERIAL_PATH,
        PathManager::ROOM_NODE_JSON,  PathManager::ROOM_PREFAB_PATH, PathManager::ROOM_MATERIAL_PATH,
        PathManager::ROOM_SOUNDS_PATH};
    return CheckNeedUpdateFile(PathsOf(*roomResId, kinds, checkHash, size), checkHash);
}

bool RoomResSystem::CanShowRoom(int roomId) {
    std::optional<int> roomResId = RoomResIds::Get().Of(roomId);
    if (!roomResId) return false;
    constexpr bool checkHash = false;
    const Kinds views = {PathManager::ROOM_NODE_JSON, PathManager::ROOM_PREFAB_PATH};
    return CheckNeedUpdateFile(PathsOf(*roomResId, views, checkHash, AtlasSize::WhatIsHere), checkHash).empty();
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
