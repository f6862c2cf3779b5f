#pragma once
// Where the resources of a world lie.
#include <string>
#include <string_view>

namespace Decoration::Utils {

inline constexpr std::string_view ResPathRoot = "Decoration";
inline constexpr std::string_view ResPathWorld = "Decoration/Worlds/World";

std::string PathPrefabMap(int worldId);
std::string PathPrefabArea(int worldId, int areaId = -1);  // without an area: the folder of all of them
std::string PathPrefabBuilding(int worldId, int areaId, int buildingId);
std::string PathPrefabBuilding(std::string_view activityType);
std::string PathPrefabItem(int worldId);
std::string PathTextureIcon(int worldId, int areaId);
std::string PathTextureFog(int worldId, std::string_view imageName);
std::string PathSpriteAtlasIcon(int worldId);
std::string PathSpriteAtlas();

}
