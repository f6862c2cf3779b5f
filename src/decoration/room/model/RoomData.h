#pragma once
#include <string>

#include "config/room/RoomTables.h"
#include "decoration/room/model/RoomItem.h"
#include "sdk/storage/records/Rooms.h"

namespace Game {

// A room's table rows and its saved record. It needs no scene, and it adds the record to the save if that has none.
class RoomData {
public:
    explicit RoomData(int roomId);  // The room table must have that row.

    // --- Rows
    const Config::TableRoom& RoomConfig() const;
    int RoomId() const { return roomId; }
    int Sound_id() const { return RoomConfig().soundId; }
    const std::string& RoomName() const { return RoomConfig().roomName; }
    const Config::TableRoomNode* GetRoomNode(int64_t nodeId) const;  // null if there is none

    // --- Saved states
    StorageRoom& GetStorageRoom() const;
    StorageDictionary<int64_t, StorageNode>& GetStorageNodes() const { return GetStorageRoom().roomNodes; }
    StorageNode* GetNodeStorage(int64_t nodeId) const;  // null without a record
    bool IsGetNode(int64_t nodeId) const { return GetNodeStorage(nodeId) != nullptr; }
    StorageNode& StorageRoomNode(int64_t nodeId);  // adds a locked record if there is none
    RoomItem::Status GetNodeStatus(int64_t nodeId) const;
    void SetNodeStatus(int64_t nodeId, RoomItem::Status status);  // Like SetSelectId, it needs a record.
    std::string GetNodeSelectedItemId(int64_t nodeId) const;
    void SetSelectId(int64_t nodeId, const std::string& selectId);

    // Marks the node as decorated and opens its successors.
    enum class Paid { Price, Video };
    void UnLockNextNode(int64_t nodeId, Paid paid);
    bool isRVGetAttachedNode(int64_t nodeId) const;  // true while the node offers its extra style for a video

private:
    int roomId;
};

}
