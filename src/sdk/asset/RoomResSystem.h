#pragma once
#include <string>
#include <vector>

#include "sdk/asset/VersionManager.h"

namespace Sdk {

// Which bundles a room needs, and whether they are here.
class RoomResSystem {
public:
    struct FileInfo {
        std::string key;  // the bundle
        std::string md5;
        std::string group;
    };
    using Paths = Platform::OrderedMap<std::string, std::string>;  // group by resource path

    // The room by its resource id. With checkHash, bundles that have changed on the server count as missing, too.
    static std::vector<FileInfo> GetRoomNeedDownloadRes(int roomResId, bool checkHash);
    static bool IsRoomResReady(int roomResId, bool checkHash) {
        return GetRoomNeedDownloadRes(roomResId, checkHash).empty();
    }
    // `remoteSuccess`: whether the server offers all that is missing.
    static std::vector<FileInfo> CheckNeedUpdateFile(const Paths& paths, bool checkHash, bool* remoteSuccess = nullptr);
    // Atlases to download, in the size that this device uses.
    static VersionManager::UpdateFiles LocalSpriteAtlasFiles();
};

}
