#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "decoration/room/view_config/AnimItemEffect.h"

namespace Game {

// --- The five files. Each lists nodes with their items.

template <class Item>
struct SectionNodeCfg {
    Field<int64_t> id{"id"};
    Field<std::vector<Item>> items{"items"};
};

template <class NodeCfg>
struct SectionCfg {
    Field<std::vector<NodeCfg>> nodes{"nodes"};
};

struct BaseItemCfg {
    Field<std::string> id{"id"};
    Field<std::vector<int>> renderQueue{"renderQueue"};
};

struct BaseNodeCfg : SectionNodeCfg<BaseItemCfg> {
    Field<int> renderQueue{"renderQueue"};  // Of the nodes under a finger, the highest gets the tap.
    Field<bool> renderQueueDisable{"renderQueueDisable"};
};

// An anchor offset that applies while another node shows the item `key`, or always if the key is empty.
struct OffsetInfoCfg {
    Field<std::string> key{"key"};
    Field<VectorCfg> value{"value"};
};

struct OffsetItemCfg {
    Field<std::string> id{"id"};
    Field<std::vector<OffsetInfoCfg>> pos{"pos"};  // The last one that applies counts.
};

struct OldFurItemCfg {
    Field<std::string> id{"id"};
    Field<bool> isOld{"isOld"};
};

struct AnimItemCfg {
    Field<std::string> id{"id"};
    Field<std::string> controller{"controller"};
    Field<std::vector<AnimItemEffect>> effects{"effects"};
};

struct AttachedAdItemCfg {
    Field<std::string> id{"id"};
    Field<bool> isAttachedAd{"isAttachedAd"};
};

using OffsetNodeCfg = SectionNodeCfg<OffsetItemCfg>;
using OldFurNodeCfg = SectionNodeCfg<OldFurItemCfg>;
using AnimNodeCfg = SectionNodeCfg<AnimItemCfg>;
using AttachedAdNodeCfg = SectionNodeCfg<AttachedAdItemCfg>;

using BaseCfg = SectionCfg<BaseNodeCfg>;
using OffsetCfg = SectionCfg<OffsetNodeCfg>;
using OldFurCfg = SectionCfg<OldFurNodeCfg>;
using AnimCfg = SectionCfg<AnimNodeCfg>;
using AttachedAdCfg = SectionCfg<AttachedAdNodeCfg>;

// Where the pieces of a cut picture lie. It belongs to the same family, but has no file that the game reads.
struct CutOffsetItemCfg {
    Field<std::string> key{"key"};
    Field<VectorCfg> pos{"pos"};
};

struct CutOffsetCfg {
    Field<std::vector<CutOffsetItemCfg>> items{"items"};
};

// --- The files joined. What a file does not mention keeps its defaults.

struct RoomItemCfg {
    std::string id;
    BaseItemCfg baseItemCfg;
    OffsetItemCfg offsetItemCfg = {};
    OldFurItemCfg oldFurItemCfg = {};
    AnimItemCfg animItemCfg = {};
    AttachedAdItemCfg attachedAdItemCfg = {};
};

struct RoomNodeCfg {
    int64_t id = 0;
    BaseNodeCfg baseNodeCfg;
    OffsetNodeCfg offsetNodeCfg = {};
    OldFurNodeCfg oldFurNodeCfg = {};
    AnimNodeCfg animNodeCfg = {};
    AttachedAdNodeCfg attachedAdNodeCfg = {};
    std::vector<RoomItemCfg> ItemCfgs = {};

    std::optional<Vec2> FirstOffset() const;  // the anchor of a node that shows no item
};

struct HomeViewConfigType {
    static constexpr int Base = 1, Offset = 2, OldFur = 4, Anim = 8, AttachedAd = 16, All = 31;
};

// Says which nodes a room's scene has, which items each offers, and how they are shown.
class HomeViewConfig {
public:
    // Reads the sections in `viewType` from a resource folder. A file "Anim_<projectName>" is preferred to "Anim", and
    // a missing one is empty. Logs and returns null if a file is broken.
    static std::shared_ptr<const HomeViewConfig> Load(int viewType, const std::string& path,
                                                      const std::string& projectName);
    static std::shared_ptr<const HomeViewConfig> GetRoomNodeViewConfig(int roomResId);  // cached
    static void Forget(int roomResId);                                                  // after its files were replaced

    int viewType = 0;
    std::vector<RoomNodeCfg> roomNodes;  // in the order of the Base file

    // The files as they were read.
    BaseCfg baseCfg;
    OffsetCfg offsetCfg;
    OldFurCfg oldFurCfg;
    AnimCfg animCfg;
    AttachedAdCfg attachedAdCfg;
};

}
