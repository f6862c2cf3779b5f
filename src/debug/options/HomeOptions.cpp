// Options for the rooms, the lane and the cleaning game.
#include <limits>

#include "common/text/Texts.h"
#include "config/decoration/DecorationConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "debug/options/DebugCmdExecute.h"
#include "debug/options/OptionGroup.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/RoomTimeLineManager.h"
#include "decoration/room/windows/UIUnlockRoomController.h"
#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "sdk/storage/records/Decoration.h"
#include "sdk/storage/records/Rooms.h"

namespace Game {

namespace {

// Switching it off does nothing: only another group replaces the saved one.
void AddTestGroupSwitch(const OptionGroup& options, OptionGroup::Row row, std::string test, std::string group) {
    options.Value<bool>(
        row, [=] { return SavedHome().abTestConfig.Get(test) == group; },
        [=](bool isOn) {
            if (isOn) SavedHome().abTestConfig.Set(test, group);
        });
}

void ForgetAllRooms() {
    SavedHome().roomData.Clear();
    SavedHome().unLockRoom.Clear();
    SavedHome().curRoomId = 0;
}

// Gives their first style to that many nodes which have none yet. Only the save changes.
void FinishNodes(Room& room, int count) {
    RoomData& data = room.Data();
    for (const auto& node : room.AllNodes()) {
        if (node->Config().nodeBehaviour > 0 || !StringExtension::IsEmptyString(data.GetNodeSelectedItemId(node->Id())))
            continue;
        if (count-- <= 0) return;
        data.SetNodeStatus(node->Id(), RoomItem::Status::Received);
        if (auto styles = node->ItemListWithOutOld(); !node->Config().isClear && !styles.empty())
            data.SetSelectId(node->Id(), styles.front()->Id());
    }
}

// Shows what the room's box holds, and grants nothing.
void ShowRoomBox() {
    const auto& view = Main_DecorationController::mainController;
    const auto* row = Config::TableConfigManage::GetTableRoom(RoomManager::Instance().CurRoomId());
    if (!view || !row) return;
    view->ShowFullSlider();
    view->ShowDecorationReward(ResData::FromLists(row->rewardId, row->rewardNum), {}, {});
}

void FinishRoomNodes() {
    RoomManager& rooms = RoomManager::Instance();
    if (!rooms.CurrentInRoom()) return;
    FinishNodes(*rooms.CurrentInRoom(), std::numeric_limits<int>::max());
    if (int next = rooms.GetNextRoomChapter(rooms.CurRoomId()); next > 0)
        UIUnlockRoomController::OpenUnlockRoomWindow(next);
}

void RestRoomDecoration() {
    StorageRoom* saved = RoomManager::Instance().GetStorageRoom();
    if (!saved) return;
    saved->isClean = false;
    saved->isFinish = false;
    saved->isPlayAnim = false;
    saved->roomNodes.Clear();
    DebugCmdExecute::QuitApp();
}

void AddRoomOptions(const OptionGroup& room) {
    AddTestGroupSwitch(room, {"IsRoomBTest", "强制进入B组"}, RoomManager::AbKey, "1");
    AddTestGroupSwitch(room, {"IsRoomCTest", "强制进入C组"}, RoomManager::AbKey, "2");
    room.Button({"ResetAll", "重置所有房间"}, [] {
        ForgetAllRooms();
        DebugCmdExecute::QuitApp();
    });
    room.Button({"PlayRoomAnim", "播放展示动画"}, [] {
        if (const Room* entered = RoomManager::Instance().CurrentInRoom())
            RoomTimeLineManager::Instance().PlayRoomAnim(entered->Id());
    });
    room.Parameter({"RooNodeId", "房间节点ID"}, &DebugOptions::rooNodeId);
    room.Button({"ShowRoomNode", "显示房间节点"},
                [] { RoomManager::Instance().SetRoomNodeActive(DebugOptions::Current().rooNodeId, true); });
    room.Button({"HideRoomNode", "隐藏房间节点"},
                [] { RoomManager::Instance().SetRoomNodeActive(DebugOptions::Current().rooNodeId, false); });
    room.Button({"FinishRoomNodes", "完成当前房间所有装修"}, FinishRoomNodes);
    room.Button({"RestRoomDecoration", "重置房间挂点"}, RestRoomDecoration);
    room.Parameter({"CurrentRoom_N_Node", "当前房间第N个节点 Index(0)"}, &DebugOptions::currentRoomNodeIndex);
    room.Button({"GoToFinishRoomNodes", "完成当前房间第N个装修"}, [] {
        if (Room* entered = RoomManager::Instance().CurrentInRoom())
            FinishNodes(*entered, DebugOptions::Current().currentRoomNodeIndex);
    });
    room.Button({"RoomDecorationBox", "房间装修宝箱动画"}, ShowRoomBox);
    room.Variable<int>(
        {"SetRoomChapterGroup", "设置房间分组"}, []() -> auto& { return SavedHome().roomChapterId; });
}

// Returns the records of the area that the tester has typed, in all worlds.
std::vector<Sdk::Decoration::StorageArea*> ChosenAreas() {
    std::vector<Sdk::Decoration::StorageArea*> areas;
    for (const auto& [worldId, world] : SavedDecoration().worldMap)
        for (const auto& [areaId, area] : world->areasData)
            if (areaId == DebugOptions::Current().areaId) areas.push_back(&*area);
    return areas;
}

constexpr int unlockedInSave = 1;  // of areas, stages and nodes

void ResetArea() {
    for (Sdk::Decoration::StorageArea* area : ChosenAreas()) {
        area->state = unlockedInSave;
        for (const auto& [stageId, stage] : area->stagesData) {
            stage->state = unlockedInSave;
            for (const auto& [nodeId, node] : stage->nodesData) {
                node->status = unlockedInSave;
                if (auto* row = ::Decoration::DecorationConfigManager::GetNodeConfig(nodeId))
                    node->currentItemId = int(row->defaultItem);
            }
        }
    }
}

void ResetNode() {
    for (Sdk::Decoration::StorageArea* area : ChosenAreas())
        for (const auto& [stageId, stage] : area->stagesData)
            for (const auto& [nodeId, node] : stage->nodesData) {
                if (nodeId != DebugOptions::Current().nodeId) continue;
                node->status = unlockedInSave;
                node->currentItemId = 0;
            }
}

void AddWorldOptions(const OptionGroup& world) {
    AddTestGroupSwitch(world, {"IsWroldTest", "强制进入B组"}, "ABTEST_NEW_WORLD", "1");
    world.Parameter({"AreaId", "AreaId"}, &DebugOptions::areaId);
    world.Parameter({"NodeId", "NodeId"}, &DebugOptions::nodeId);
    world.Button({"ResetArea", "重置区域所有挂点"}, ResetArea);
    world.Button({"ResetNode", "重置单独挂点"}, ResetNode);
    world.Button({"CloudANi", "云动画"}, [] {
        if (DecoWorld* shown = DecoManager::Instance().CurrentWorld())
            DecoWorldGraphic::Of(*shown).PinchMap()->PlayOpenAni();
    });
    world.Button({"Reset", "重置"}, [] {
        StorageBase::Clear(SavedDecoration());
        ForgetAllRooms();
        SavedHome().roomChapterId = 0;
        DebugCmdExecute::QuitApp();
    });
}

}

void AddHomeOptions(Feature& feature) {
    AddRoomOptions({feature, OptionCategory::room});
    AddWorldOptions({feature, OptionCategory::Decoration});

    const OptionGroup cleaning{feature, OptionCategory::FlushGame};
    cleaning.Parameter({"LvID", "关卡ID"}, &DebugOptions::lvId);
    cleaning.Button({"EnterFlushGame", "进入关卡"},
                    [] { RoomCleaning::Get().InitAsmrGame(DebugOptions::Current().lvId, {}); });
}

}
