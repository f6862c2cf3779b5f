#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/Replaceable.h"
#include "sdk/asset/VersionManager.h"

namespace Sdk {

// The room table, which lies in a higher storey.
class RoomResIds : public Framework::Replaceable<RoomResIds> {
public:
    virtual std::optional<int> Of(int /*roomId*/) const { return std::nullopt; }  // none for an unknown room
};

// Which bundles a room needs, and whether they are here.
class RoomResSystem {
public:
    struct FileInfo {
        std::string key;  // the bundle
        std::string md5;
        std::string group;
    };
    using Paths = Platform::OrderedMap<std::string, std::string>;  // group by resource path

    // With checkHash, bundles that have changed on the server count as missing, too. An unknown room has no list and is
    // never ready.
    using AtlasSize = VersionManager::AtlasSize;
    static std::optional<std::vector<FileInfo>> GetRoomNeedDownloadRes(int roomId, bool checkHash,
                                                                       AtlasSize size = AtlasSize::WhatIsHere);
    static bool IsRoomResReady(int roomId, bool checkHash) {
        auto files = GetRoomNeedDownloadRes(roomId, checkHash);
        return files && files->empty();
    }
    // Whether its views and pictures are here. Its next version may have more files, which keep nobody out.
    static bool CanShowRoom(int roomId);
    // Whether nothing has to be fetched first. Without a network, what can be shown is enough.
    static bool IsRoomOnDevice(int roomId);
    // `remoteSuccess`: whether the server offers all that is missing.
    static std::vector<FileInfo> CheckNeedUpdateFile(const Paths& paths, bool checkHash, bool* remoteSuccess = nullptr);
    // Atlases to download, in the size that this device uses.
    static VersionManager::UpdateFiles LocalSpriteAtlasFiles();

    static std::string WhyDownloadFailed();  // the key of a text for the player
    static void TipDownLoadError();          // shows it
    static std::string AbName(const std::string& path) { return path.substr(0, path.rfind('/')); }
    static bool TryShowHomeLackRes(int /*roomId*/) { return false; }
};

}
