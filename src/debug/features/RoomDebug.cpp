// Lets scripts choose the room mode, walk through the rooms and furnish them.
#include "config/decoration/DecorationConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "debug/servers/LocalServers.h"
#include "decoration/room/home/HomeMode.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/RoomTimeLineManager.h"
#include "framework/DebugEntries.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/data/JsonValue.h"
#include "platform/views/Views.h"
#include "spare/rooms/UINodePurcharsePanel.h"

namespace Game {

namespace {

void ServeHomeMode(const std::string& mode) {
    if (mode != "rooms" && mode != "world") throw ScriptFailure("the mode is rooms or world");
    std::string type = mode == "world" ? "1" : "0";
    LocalServers::Get().SetDocument("abtests", R"({"abtest_config": {"ABTEST_NEW_WORLD2": {"group": ")" + type +
                                                   R"(", "payload": "{\"type\":)" + type + R"(}"}}})");
}

void MoveToRooms() {
    HomeMode::MoveToRooms();
    SceneFsm::Get()->BackToLogin();
}

Room& EnteredRoom() {
    Room* room = RoomManager::Instance().CurrentInRoom();
    if (!room) throw ScriptFailure("no room is entered");
    return *room;
}

void VisitRoom(int roomId) {
    Assets::Withhold({});
    RoomManager& rooms = RoomManager::Instance();
    rooms.SaveUnLockStorageRoom(roomId);
    rooms.SetCurRoomId(roomId);
    rooms.EnterRoom(roomId, [](bool) { RoomScreens::Get().UpdateBubble(); });
}

void ShowDragPanel() {
    const auto& view = Main_DecorationController::mainController;
    if (!view || view->Bubbles().IsEmpty()) throw ScriptFailure("no bubble is shown");
    UIBubble& bubble = *view->Bubbles().begin()->value;
    const Config::TableRoomNode& row = bubble.NodeConfig();
    Node* node = Views::Create(UINodePurcharsePanel::ViewPath, &view->GetNode());
    node->SetName("DragPanel");
    node->SetPosition(bubble.GetNode().Position());
    auto* panel = node->Attach<UINodePurcharsePanel>();
    panel->Init(view->Child("ScreenOrigin"));
    panel->SetInfo({row.unLockResType, row.unLockPrice}, "UI_room_furnish");
    panel->SetOffset();
    panel->SetBuyCallback(bubble, row, {node, [node](UIBubble& chosen, const Config::TableRoomNode&) {
                                            node->Destroy();
                                            chosen.onClick();
                                        }});
}

void FurnishNode(int nodeId) {
    Room& room = EnteredRoom();
    room.Data().UnLockNextNode(nodeId, RoomData::Paid::Price);
    room.Data().SetSelectId(nodeId, std::to_string(nodeId) + "_1");
    room.GetItem(nodeId);
    RoomScreens::Get().UpdateBubble();
}

// Style 0 mixes the styles.
void FurnishRoom(int style) {
    Room& room = EnteredRoom();
    int turn = 0;
    for (const auto& node : room.AllNodes()) {
        RoomItem* item = node->GetItem(style > 0 ? style : 1 + turn++ % 3);
        if (!item || node->Config().iconResName.empty()) continue;  // Child nodes have no bubble.
        room.Data().UnLockNextNode(node->Id(), RoomData::Paid::Price);
        room.Data().SetSelectId(node->Id(), item->Id());
        room.GetItem(node->Id(), {.change = true, .playEffect = true});
    }
    room.UpdateChildNodesStatus(RoomManager::Instance().IsShowDetailRoom);
    RoomScreens::Get().UpdateBubble();
}

void FurnishRoomsOfLane() {
    RoomManager& rooms = RoomManager::Instance();
    for (const ::Decoration::TableNodeBindRoom& door : ::Decoration::DecorationConfigManager::nodeBindRoomConfigs)
        for (int index : door.roomIndex) {
            const int roomId = rooms.GetRoomIdByChapterIndex(index);
            rooms.SaveUnLockStorageRoom(roomId);
            RoomData& data = rooms.GetRoom(roomId)->Data();
            for (const Config::TableRoomNode* row : Config::TableConfigManage::GetTableRoomNode(roomId)) {
                data.StorageRoomNode(row->id);
                data.SetNodeStatus(row->id, RoomItem::Status::Received);
                data.SetSelectId(row->id, std::to_string(row->id) + "_1");
            }
        }
}

}

void AddRoomDebug(Feature& feature) {
    feature.ServerSwitch("mode", ServeHomeMode);
    feature.Option({.name = "rooms", .label = "Move this player to the rooms and log out"}, MoveToRooms);
    feature.Option({.name = "room", .label = "Unlock and enter a room without a download"}, VisitRoom);
    feature.Option({.name = "room-furnish", .label = "Give the room one style for free; 0 mixes them"}, FurnishRoom);
    feature.Option({.name = "doors-furnish", .label = "Furnish the rooms behind the doors of the lane"},
                   FurnishRoomsOfLane);
    feature.Option({.name = "room-close-up", .label = "Show the room's close-up"}, [](bool isShown) {
        RoomManager::Instance().IsShowDetailRoom = isShown;
        EnteredRoom().UpdateDetailNodesStatus(isShown);
    });

    feature.Option({.name = "room-node", .label = "Give one node its first style for free"}, FurnishNode);
    feature.Option({.name = "room-show", .label = "Play the room's show"},
                   [] { RoomTimeLineManager::Instance().PlayRoomAnim(EnteredRoom().Id()); });
    feature.Option({.name = "room-drag-panel", .label = "Show the drag-to-buy panel at a bubble"}, ShowDragPanel);

    feature.ScriptKey("room", [] { return RoomManager::Instance().GetRoomId(); });
    feature.ScriptKey("room-item", [](int nodeId) {
        const RoomNode* node = EnteredRoom().GetNode(nodeId);
        return node && node->CurrentItem() ? node->CurrentItem()->Id() : std::string();
    });
}

}
