#include "decoration/room/model/RoomData.h"

#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomManager.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

// Only the entered room has its items.
bool HasExtraStyle(int64_t nodeId) {
    Room* room = RoomManager::Instance().CurrentInRoom();
    RoomNode* node = room ? room->GetNode(nodeId) : nullptr;
    return node && node->hasAttachedAdNode();
}

}

RoomData::RoomData(int roomId) : roomId(roomId) {
    GetStorageRoom();
}

// --- Rows

const Config::TableRoom& RoomData::RoomConfig() const {
    static const Config::TableRoom removed;  // by a newer table
    const Config::TableRoom* row = Config::TableConfigManage::GetTableRoom(roomId);
    return row ? *row : removed;
}

const Config::TableRoomNode* RoomData::GetRoomNode(int64_t nodeId) const {
    for (const Config::TableRoomNode* row : Config::TableConfigManage::GetTableRoomNode(roomId))
        if (row->id == nodeId) return row;
    return nullptr;
}

// --- Saved states

StorageRoom& RoomData::GetStorageRoom() const {
    StorageRoom& saved = *SavedHome().roomData.GetOrAdd(roomId);
    saved.id = roomId;
    return saved;
}

StorageNode* RoomData::GetNodeStorage(int64_t nodeId) const {
    return GetStorageNodes().Get(nodeId).get();
}

StorageNode& RoomData::StorageRoomNode(int64_t nodeId) {
    StorageNode& saved = *GetStorageNodes().GetOrAdd(nodeId);
    saved.id = nodeId;
    return saved;
}

RoomItem::Status RoomData::GetNodeStatus(int64_t nodeId) const {
    const StorageNode* saved = GetNodeStorage(nodeId);
    return saved ? static_cast<RoomItem::Status>(saved->status.Get()) : RoomItem::Status::Lock;
}

void RoomData::SetNodeStatus(int64_t nodeId, RoomItem::Status status) {
    if (StorageNode* saved = GetNodeStorage(nodeId)) saved->status = static_cast<int>(status);
}

std::string RoomData::GetNodeSelectedItemId(int64_t nodeId) const {
    const StorageNode* saved = GetNodeStorage(nodeId);
    return saved ? saved->selectId.Get() : "";
}

void RoomData::SetSelectId(int64_t nodeId, const std::string& selectId) {
    if (StorageNode* saved = GetNodeStorage(nodeId)) saved->selectId = selectId;
}

void RoomData::UnLockNextNode(int64_t nodeId, Paid paid) {
    using Status = RoomItem::Status;
    Status withExtra = paid == Paid::Video ? Status::ReceivedAll : Status::LockAttachedAd;
    SetNodeStatus(nodeId, HasExtraStyle(nodeId) ? withExtra : Status::Received);

    const Config::TableRoomNode* row = GetRoomNode(nodeId);
    if (!row || row->nextNode.empty() || row->nextNode.front() <= 0) return;
    for (int next : row->nextNode) {
        StorageRoomNode(next);
        if (GetNodeStatus(next) <= Status::UnLock) SetNodeStatus(next, Status::UnLock);
    }
}

bool RoomData::isRVGetAttachedNode(int64_t nodeId) const {
    RoomItem::Status status = GetNodeStatus(nodeId);
    return (status == RoomItem::Status::Received || status == RoomItem::Status::LockAttachedAd) &&
           HasExtraStyle(nodeId);
}

}
