/*
 * Derives a bundle's paths and dependencies from its folder and name: "Room" in "Hall" needs
 * dummymaterial.ab and hall/item.ab, "Item" only the first.
 */
#include "spare/files/SceneResConfigController.h"

namespace Sdk {

RoomResFakeInfo::RoomResFakeInfo(const RoomFolderInfo& folder, const std::string& itemName) {
    std::string path = folder.Path + "/" + itemName, kind = Platform::ToLower(itemName);
    Place(folder.InInitialPacket, path, path);
    if (kind == "item" || kind == "room") DependenciesBundleNames.push_back("dummymaterial.ab");
    if (kind == "room") DependenciesBundleNames.push_back(Platform::ToLower(folder.Path) + "/item.ab");
}

}
