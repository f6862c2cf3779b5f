#pragma once
// Looks up rooms and their nodes. What is not there is null or empty.
#include "config/room/RoomTables.h"

namespace Config {

class TableConfigManage {
public:
    static void InitTableConfigs();

    static const TableRoom* GetTableRoom(int id);
    static int GetRoomResId(int id);  // -1 when there is no such room
    using Nodes = std::vector<const TableRoomNode*>;
    static Nodes GetTableRoomNode(int roomId);
    static const TableRoomAnimTimeLine* GetRoomAnimTimeLine(int roomId);
    static const Table<TableRoomChapter>& GetRoomChapters();
    // The entries of a chapter; those of the first one when it has none.
    static std::vector<const TableRoomMap*> GetRoomMap(int chapterId);

    // Nodes that are decorated in a close-up of their own, by the node that leads there.
    using Details = Platform::OrderedMap<int, Ints>;
    static Details GetDetailNodeConfigs(int roomId);
    static bool IsDetailRoom(int roomId) { return !GetDetailNodeConfigs(roomId).IsEmpty(); }
    static Ints GetFirstDetailNodes(int roomId);
    static Platform::OrderedMap<int, int> GetChildNodeConfigs(int roomId);
    static bool IsChildNode(int roomId, int nodeId) { return GetChildNodeConfigs(roomId).Has(nodeId); }
};

}
