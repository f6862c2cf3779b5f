/*
 * Builds resource paths by filling numbered placeholders with ids and names. World paths start
 * from ResPathWorld with the id joined straight on, so world 3 gives "Decoration/Worlds/World3",
 * while activity buildings and the shared atlas folder hang under ResPathRoot. The functions only
 * format text and do not check that a resource exists.
 */
#include "decoration/world/model/DecoPaths.h"

#include "platform/core/Format.h"

namespace Decoration::Utils {

using Platform::Format;

std::string PathPrefabMap(int worldId) {
    return Format("{0}{1}/Prefabs/Map", ResPathWorld, worldId);
}

std::string PathPrefabArea(int worldId, int areaId) {
    // A negative area id picks the shorter pattern, which leaves the third argument unused: (3,
    // -1) ends in "World3/Prefabs/Area", (3, 7) in "World3/Prefabs/Area/7".
    return Format(areaId < 0 ? "{0}{1}/Prefabs/Area" : "{0}{1}/Prefabs/Area/{2}", ResPathWorld, worldId, areaId);
}

std::string PathPrefabBuilding(int worldId, int areaId, int buildingId) {
    return Format("{0}{1}/Prefabs/Building/{2}/{3}", ResPathWorld, worldId, areaId, buildingId);
}

std::string PathPrefabBuilding(std::string_view activityType) {
    return Format("{0}/Activity/Prefabs/Building/{1}", ResPathRoot, activityType);
}

std::string PathPrefabItem(int worldId) {
    return Format("{0}{1}/Prefabs/Item", ResPathWorld, worldId);
}

std::string PathTextureIcon(int worldId, int areaId) {
    return Format("{0}{1}/Textures/Icons/{2}", ResPathWorld, worldId, areaId);
}

std::string PathTextureFog(int worldId, std::string_view imageName) {
    return Format("{0}{1}/Texture/Fog/{2}", ResPathWorld, worldId, imageName);
}

std::string PathSpriteAtlasIcon(int worldId) {
    return Format("{0}{1}/SpriteAtlas/Icon/Icon", ResPathWorld, worldId);
}

std::string PathSpriteAtlas() {
    return Format("{0}/SpriteAtlas", ResPathRoot);
}

}
