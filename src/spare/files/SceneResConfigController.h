/*
 * Declares the settings of the scenes' bundles and the record of a single bundle, both built on
 * the templates of ResFamily.h, which supply addresses and lookups.
 */
#pragma once
#include <string>
#include <vector>

#include "spare/files/ResFamily.h"

namespace Sdk {

using SceneResVersionFileItem = BaseVersionFileItem;
using RoomFolderInfo = BaseFolderInfo;

// Declared ahead because the record below takes it as a template argument, while the settings in
// turn hold a list of such records.
struct SceneResConfigController;

struct RoomResFakeInfo : BaseResFakeInfo<SceneResConfigController> {
    RoomResFakeInfo() = default;
    RoomResFakeInfo(const RoomFolderInfo& folder, const std::string& itemName);
};

// The settings of the scenes' resource family.
struct SceneResConfigController : ResFamily<SceneResConfigController, RoomResFakeInfo> {
    static constexpr auto AssetConfigPath = "Settings/SceneResConfigController";
    Field<std::string> VersionFileName{"VersionFileName", "pathfile/pathfile_scene.json"};
    Field<std::vector<RoomFolderInfo>> RoomFolderInfos{"RoomFolderInfos"};
    Field<std::vector<std::string>> RoomChildFolders{"RoomChildFolders", {"2DRes", "Item", "Room"}};
    Field<bool> UseCommonAnimator{"UseCommonAnimator"};
};

}
