#include "decoration/room/view_config/HomeViewConfig.h"

#include <algorithm>
#include <map>

#include "framework/Singleton.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/data/Json.h"
#include "sdk/asset/PathManager.h"

namespace Game {

namespace {

struct ViewConfigCache : Singleton<ViewConfigCache> {
    std::map<int, std::shared_ptr<const HomeViewConfig>> byResId;
};

// Each method returns false if its file is broken.
struct SectionReader {
    int viewType;
    const std::string &path, &projectName;
    std::vector<RoomNodeCfg>& nodes;

    template <class T>
    bool LoadCfg(int flag, const std::string& type, T& cfg) const {
        if (!(viewType & flag)) return true;
        std::string file = path + "/" + type;
        auto text = Assets::Load<TextAsset>(file + "_" + projectName);
        if (!text) text = Assets::Load<TextAsset>(file);
        return !text || ReadJson(text->text, cfg, {.source = file});
    }

    bool ReadBase(BaseCfg& file) const {
        if (!LoadCfg(HomeViewConfigType::Base, "Base", file)) return false;
        for (const BaseNodeCfg& node : file.nodes) {
            nodes.push_back({node.id, node});
            for (const BaseItemCfg& item : node.items) nodes.back().ItemCfgs.push_back({item.id, item});
        }
        return true;
    }

    template <class Item>
    bool Join(int flag, const std::string& type, SectionCfg<SectionNodeCfg<Item>>& file,
              SectionNodeCfg<Item> RoomNodeCfg::*nodePlace, Item RoomItemCfg::*place) const {
        if (!LoadCfg(flag, type, file)) return false;
        for (const SectionNodeCfg<Item>& section : file.nodes) {
            auto node = std::ranges::find(nodes, int64_t{section.id}, &RoomNodeCfg::id);
            if (node == nodes.end()) continue;
            (*node).*nodePlace = section;
            for (RoomItemCfg& item : node->ItemCfgs) {
                auto found = std::ranges::find_if(section.items, [&](const Item& each) { return each.id == item.id; });
                if (found != section.items.end()) item.*place = *found;
            }
        }
        return true;
    }
};

}

std::optional<Vec2> RoomNodeCfg::FirstOffset() const {
    for (const RoomItemCfg& item : ItemCfgs)
        if (!item.offsetItemCfg.pos.empty()) return item.offsetItemCfg.pos.front().value.ToVec3().XY();
    return std::nullopt;
}

std::shared_ptr<const HomeViewConfig> HomeViewConfig::Load(int viewType, const std::string& path,
                                                           const std::string& projectName) {
    using Type = HomeViewConfigType;
    auto config = std::make_shared<HomeViewConfig>();
    config->viewType = viewType;
    SectionReader reader{viewType, path, projectName, config->roomNodes};
    bool isWhole =
        reader.ReadBase(config->baseCfg) &&
        reader.Join(Type::Offset, "Offset", config->offsetCfg, &RoomNodeCfg::offsetNodeCfg,
                    &RoomItemCfg::offsetItemCfg) &&
        reader.Join(Type::OldFur, "OldFur", config->oldFurCfg, &RoomNodeCfg::oldFurNodeCfg,
                    &RoomItemCfg::oldFurItemCfg) &&
        reader.Join(Type::Anim, "Anim", config->animCfg, &RoomNodeCfg::animNodeCfg, &RoomItemCfg::animItemCfg) &&
        reader.Join(Type::AttachedAd, "AttachedAd", config->attachedAdCfg, &RoomNodeCfg::attachedAdNodeCfg,
                    &RoomItemCfg::attachedAdItemCfg);
    return isWhole ? config : nullptr;
}

std::shared_ptr<const HomeViewConfig> HomeViewConfig::GetRoomNodeViewConfig(int roomResId) {
    auto& known = ViewConfigCache::Instance().byResId[roomResId];
    // An empty one is read again, because the room may have been downloaded since.
    if (!known || known->roomNodes.empty())
        known = Load(HomeViewConfigType::All, Format(PathManager::ROOM_NODE_JSON, roomResId, roomResId), "tamsel");
    return known;
}

void HomeViewConfig::Forget(int roomResId) {
    ViewConfigCache::Instance().byResId.erase(roomResId);
}

}
