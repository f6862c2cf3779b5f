#include "sdk/asset/RoomResSystem.h"

#include "platform/assets/Assets.h"
#include "platform/core/Letters.h"
#include "sdk/asset/PathManager.h"

namespace Sdk {

std::vector<RoomResSystem::FileInfo> RoomResSystem::GetRoomNeedDownloadRes(int roomResId, bool checkHash) {
    bool large = Platform::Assets::PrefersLargeAtlases();
    Paths paths;
    for (const char* path :
         {PathManager::ROOM_ANIM_PATH, PathManager::ROOM_EFFECT_PATH, PathManager::ROOM_COMMON_MATERIAL_PATH,
          PathManager::ROOM_NODE_JSON, PathManager::ROOM_PREFAB_PATH, PathManager::ROOM_MATERIAL_PATH,
          PathManager::ROOM_SOUNDS_PATH, large ? PathManager::ROOM_ATLAS_HD : PathManager::ROOM_ATLAS_SD,
          large ? PathManager::ROOM_ICONATLAS_HD : PathManager::ROOM_ICONATLAS_SD})
        paths[Platform::Format(path, roomResId, roomResId)] = AssetBundleEnum::RoomRes;
    return CheckNeedUpdateFile(paths, checkHash);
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
    VersionManager::UpdateFiles files;
    for (const auto& [bundle, md5] : VersionManager::Instance().GetUpdateFilesDict(AssetBundleEnum::LocalSpriteAtlas))
        if (bundle.ends_with("sd.ab") != Platform::Assets::PrefersLargeAtlases()) files[bundle] = md5;
    return files;
}

}
