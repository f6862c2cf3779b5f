#pragma once
// Where things lie among the assets.
#include <string>
#include <string_view>

namespace Sdk {

struct PathManager {
    static constexpr auto LoosePrefabPrefix = "Prefabs/";
    static constexpr auto Configs = "Configs";
    static constexpr auto MaterialsCommon = "Materials/UIMaterials";
    static constexpr auto MaterialUIEffect = "Materials/UIEffect";
    static constexpr auto MaterialLoose = "Materials/Loose";
    static constexpr auto TargetName = "android";  // this platform's folder on the resource server
    static constexpr auto uiPrefabPathUnderExport = "Prefabs";
    static constexpr auto CommonPrefabPrefix = "Prefabs/Common";
    static constexpr auto FriendHeadPath = "Prefabs/Common/FriendHead";
    static constexpr auto SystemMailItemPath = "Prefabs/Common/FBMailBoxItem2";
    static constexpr auto FriendMailItemPath = "Prefabs/Common/FBMailBoxItem";
    static constexpr auto ActivityRoomItemPath = "Prefabs/ActivityRoom";
    static constexpr auto EffectPath = "Prefabs/Effect";
    static constexpr auto AnimationPrefix = "Animations/Character";
    static constexpr auto ParticalSystemsCommon = "ParticalSystems/Common";
    static constexpr auto CommonBuildingAnimator = "Video/BuildingAnimator";
    static constexpr auto AdDataConfigPath = "Configs/ConfigAdReward/configadreward";
    static constexpr auto jsonConfigPath = "configs/home";

    // Resources that are downloaded by key: their folder on the server, the list of their paths, their shared bundle.
    static constexpr auto dynSubPath = "DynRes";
    static constexpr auto dynPathFile = "pathfile.json";
    static constexpr auto staticPathFile = "pathfileother.json";
    static constexpr auto DummyMaterialBundleName = "dummyMaterial";

    // Rooms: both places stand for the room's resource id.
    static constexpr auto ROOM_NODE_JSON = "RoomRes/{0}/Config/Room{1}";
    static constexpr auto ROOM_PREFAB_PATH = "RoomRes/{0}/Prefabs/Room{1}";
    static constexpr auto ROOM_MATERIAL_PATH = "RoomRes/{0}/Materials/Room{1}";
    static constexpr auto ROOM_SOUNDS_PATH = "RoomRes/{0}/Sound/Room{1}";
    static constexpr auto ROOM_ANIM_PATH = "RoomRes/Common/Animations/Common";
    static constexpr auto ROOM_ANIM_PATH2 = "RoomRes/Common/Animations";
    static constexpr auto ROOM_EFFECT_PATH = "RoomRes/Common/effect";
    static constexpr auto ROOM_COMMON_MATERIAL_PATH = "RoomRes/Common/Materials/Common";
    static constexpr auto ROOM_ATLAS_HD = "RoomRes/{0}/SpriteAtlas/{1}/Hd";
    static constexpr auto ROOM_ATLAS_SD = "RoomRes/{0}/SpriteAtlas/{1}/Sd";
    static constexpr auto ROOM_ICONATLAS_HD = "RoomRes/{0}/SpriteAtlas/Icon{1}/Hd";
    static constexpr auto ROOM_ICONATLAS_SD = "RoomRes/{0}/SpriteAtlas/Icon{1}/Sd";

    // A folder in the name takes the place of the usual one: ("Sounds", "click") is "Audios/Sounds/click",
    // ("Sounds", "ui/click") is "Audios/ui/click".
    static std::string AudioPath(std::string_view prefix, std::string_view name) {
        size_t slash = name.find('/');
        if (slash != name.npos) {
            prefix = name.substr(0, slash);
            name = name.substr(slash + 1);
            name = name.substr(0, name.find('/'));
        }
        return "Audios/" + std::string(prefix) + "/" + std::string(name);
    }
    static std::string MapAudioPath(int mapId) { return AudioPath("BGM", "bgm_map" + std::to_string(mapId)); }
    static std::string MapPath(int mapId) { return "Prefabs/Map" + std::to_string(mapId); }
    static std::string CommonPrefab(std::string_view name) { return "Prefabs/Common/" + std::string(name); }
    static std::string HomePrefabs(std::string_view name) { return "Prefabs/Home/" + std::string(name); }
};

// Groups of bundles; see VersionInfo.
struct AssetBundleEnum {
    static constexpr auto UI = "UI", Data = "Data", RoomRes = "RoomRes", LocalSpriteAtlas = "LocalSpriteAtlas";
};

}
