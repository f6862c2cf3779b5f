/*
 * Keeps the room tables in storage shared by the whole file and answers lookups from it. Rooms and
 * nodes exist in two sets, and isNewWorld chooses one at each lookup, while time lines, chapters
 * and map entries are common to both. The lookups rely on InitTableConfigs having filled the
 * tables, and most hand out pointers to rows.
 */
#include "config/room/TableConfigManage.h"

#include "config/NewWorld.h"
#include "config/RunTable.h"
#include "platform/core/Log.h"

namespace Config {

namespace {

constexpr int firstChapterGroup = 1001;

struct Rooms {
    RunTable<TableRoom> rooms;
    RunTable<TableRoomNode> nodes;
};
Rooms firstYears, newWorld;
RunTable<TableRoomAnimTimeLine> timeLines;
RunTable<TableRoomChapter> chapters;
RunTable<TableRoomMap> map;

// Decided anew at each call, so the same room id can lead to another row after isNewWorld changes.
const Rooms& RoomsInUse() {
    return isNewWorld() ? newWorld : firstYears;
}

}

void TableConfigManage::InitTableConfigs() {
    firstYears.rooms.Load("configs/room/room");
    firstYears.nodes.Load("configs/room/roomnode");
    newWorld.rooms.Load("configs/room/room2");
    newWorld.nodes.Load("configs/room/roomnode2");
    timeLines.Load("configs/room/roomanimtimeline");
    chapters.Load("configs/room/roomchapter");
    map.Load("configs/room/roommap");
    // Both lists of a row should be equally long. A row with three times and two nodes is logged,
    // but it stays in the table and is still handed out.
    for (const TableRoomAnimTimeLine& row : timeLines)
        if (row.showTimeLine.size() != row.showRoomNode.size())
            Platform::Log::Error("Show Length Error{0}", row.roomId);
}

const TableRoom* TableConfigManage::GetTableRoom(int id) {
    return RoomsInUse().rooms.Find(id);
}

int TableConfigManage::GetRoomResId(int id) {
    const TableRoom* room = GetTableRoom(id);
    return room ? room->roomResId : -1;
}

TableConfigManage::Nodes TableConfigManage::GetTableRoomNode(int roomId) {
    return RoomsInUse().nodes.Where([&](const TableRoomNode& node) { return node.roomId == roomId; });
}

const TableRoomAnimTimeLine* TableConfigManage::GetRoomAnimTimeLine(int roomId) {
    auto found = timeLines.Where([&](const TableRoomAnimTimeLine& row) { return row.roomId == roomId; });
    // When a room has several rows, the last one counts.
    return found.empty() ? nullptr : found.back();
}

const Table<TableRoomChapter>& TableConfigManage::GetRoomChapters() {
    return chapters;
}

// Falls back to group 1001 when no row has this group. The result is empty only if that group has
// no rows either.
std::vector<const TableRoomMap*> TableConfigManage::GetRoomMap(int chapterId) {
    auto entries = map.Where([&](const TableRoomMap& row) { return row.group == chapterId; });
    return entries.empty() ? map.Where([](const TableRoomMap& row) { return row.group == firstChapterGroup; })
                           : entries;
}

// Details and children are those of the first years' rooms, whatever is in use.
TableConfigManage::Details TableConfigManage::GetDetailNodeConfigs(int roomId) {
    Details details;
    // A node needs both a behaviour above 0 and a filled list. One without details is left out, so
    // it alone doesn't make IsDetailRoom true.
    for (const TableRoomNode& node : firstYears.nodes)
        if (node.roomId == roomId && node.nodeBehaviour > 0 && !node.detailNodes.empty())
            details.Add(node.id, node.detailNodes);
    return details;
}

Ints TableConfigManage::GetFirstDetailNodes(int roomId) {
    Details details = GetDetailNodeConfigs(roomId);
    // Takes the entry at the first position, not the one of node 0.
    return details.IsEmpty() ? Ints() : details.At(0).value;
}

Platform::OrderedMap<int, int> TableConfigManage::GetChildNodeConfigs(int roomId) {
    Platform::OrderedMap<int, int> children;
    // A childNode of 0 or less means that the node has no child.
    for (const TableRoomNode& node : firstYears.nodes)
        if (node.roomId == roomId && node.childNode > 0) children.Add(node.id, node.childNode);
    return children;
}

}
