#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/room/RoomTables.h"
#include "decoration/room/model/RoomItem.h"

namespace Game {

struct RoomNodeCfg;

// How an item takes its place. By default it is simply there.
struct ItemEntrance {
    bool change = false;      // It grows or fades in.
    bool playEffect = false;  // Its effects start when its next animation ends.
};

// An object inside another node's item views, which appears when the controlling node is decorated.
struct ControlNode {
    int roomNodeId = 0;
    std::string findObjName;
};

// A place in the entered room, with its old furniture and its styles, of which it shows one. The room owns it.
class RoomNode : public Object {
public:
    RoomNode(const RoomNodeCfg& graphicConfig, const Config::TableRoomNode& gameConfig, Room& room);
    ~RoomNode() override;

    int64_t Id() const;
    const Config::TableRoomNode& Config() const { return config; }
    Room& GetRoom() const { return room; }
    Node& Transform() const { return *transform; }
    int RenderQueue() const;
    int64_t ParentId = 0;  // the node whose item decides where this one's anchor is

    // --- The anchor, where the bubble points
    Vec2 ScreenPos() const;
    Vec3 WorldPos() const;
    Vec2 Offset() const;

    // --- Items
    RoomItem* CurrentItem() const { return currentItem; }  // null before the first is shown
    RoomItem* GetItem(const std::string& itemId) const;    // These two return null if there is none.
    RoomItem* GetItem(int index) const;
    bool hasAttachedAdNode() const;
    std::vector<RoomItem*> ItemListWithOutOld() const;                    // the styles on offer now
    void SetItem(const std::string& itemId, ItemEntrance entrance = {});  // "" and "0" mean the old item
    void ShowOldItem();
    void UpdateItemOffset();
    void ResetDefault();  // ends a preview
    bool IsReady() const;
    bool TouchMe(Vec2 screenPos) const;
    void PlayCleanRoomAnim(Callback<> animEnd);
    void PlayEffect();
    void StopEffect();
    void ClearGraphic();

    // --- Objects that it controls in other nodes
    const std::vector<ControlNode>& ShowNodes() const { return showNodes; }
    enum class Controlled { Hidden, Shown, Appearing };
    void SetShowNodes(Controlled state);
    void ReverseControlNodes();  // shows what decorated nodes control in this one

    // --- Objects of its own that hide while an item arrives
    void HideNodes();
    void RecoverNodes();

private:
    const Config::TableRoomNode config;  // a copy, because the tables may be loaded again
    const RoomNodeCfg& graphicConfig;
    Room& room;
    Ref<Node> transform;
    std::vector<std::unique_ptr<RoomItem>> items;
    RoomItem* currentItem = nullptr;
    bool isFollowingParent = false;
    std::vector<ControlNode> showNodes;
    std::map<std::string, bool> hideNodesTag;  // whether each path was active before HideNodes
};

}
