#pragma once
#include <string>
#include <vector>

#include "spare/files/ResFamily.h"

namespace Sdk {

using MapResVersionFileItem = BaseVersionFileItem;

struct MapResFolderInfo {
    Field<std::string> LocalPath{"LocalPath"}, RemotePath{"RemotePath"};
};

struct MapResMapInfo {
    Field<int> LocalId{"LocalId"}, RemoteId{"RemoteId"};
    Field<bool> InInitialPacket{"InInitialPacket"};
};

struct MapResConfigController;

struct MapResFakeInfo : BaseResFakeInfo<MapResConfigController> {
    MapResFakeInfo() = default;
    MapResFakeInfo(bool inInitialPacket, const std::string& localPath, const std::string& remotePath);
};

// The settings of the maps' resource family.
struct MapResConfigController : ResFamily<MapResConfigController, MapResFakeInfo> {
    static constexpr auto AssetConfigPath = "Settings/MapResConfigController";
    Field<std::string> VersionFileName{"VersionFileName", "pathfile/pathfile_map.json"};
    Field<std::vector<MapResFolderInfo>> FolderPaths{"FolderPaths"};
    Field<std::vector<MapResMapInfo>> MapInfos{"MapInfos"};
};

}
