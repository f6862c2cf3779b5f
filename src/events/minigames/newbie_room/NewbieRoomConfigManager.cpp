#include "events/minigames/newbie_room/NewbieRoomConfigManager.h"

#include "config/SheetRules.h"
#include "events/kit/packs/PackRows.h"

namespace Config {

// Each piece may reach one box at most, and the last piece the last box: its prize leads to the end of the room.
bool NewbieRoomConfigManager::DropBadRows() {
    NewbieRoomNodeList.Keep([](const NewbieRoomNode& node) { return !node.ItemArr.empty(); });
    Mend(NewbieRoomConfigList, [this](NewbieRoomConfig& room) {
        return std::erase_if(room.NodeChapter, [this](int id) { return !NewbieRoomNodeList.Find(id); }) > 0;
    });
    if (!NewbieRoomConfigList.Keep([](const NewbieRoomConfig& room) { return !room.NodeChapter.empty(); }) ||
        !NewbieRoomTaskList.Keep([](const NewbieRoomTask& task) { return task.NeedCount > 0; }))
        return false;

    const int pieces = static_cast<int>(NewbieRoomConfigList.First()->NodeChapter.size());
    NewbieRoomReawrdList.Keep([](const NewbieRoomReawrd& box) {
        return box.Id >= 1 && box.Id <= Boxes && Game::PackRows::AreContents(box.RewardId, box.RewardCount);
    });
    const NewbieRoomReawrd* last = NewbieRoomReawrdList.At(NewbieRoomReawrdList.Count() - 1);
    Mend(NewbieRoomReawrdList, [pieces, id = last ? int{last->Id} : 0](NewbieRoomReawrd& box) {
        if (box.Id != id || box.NeedCount == pieces) return false;
        box.NeedCount = pieces;
        return true;
    });
    return NewbieRoomReawrdList.Keep([](const NewbieRoomReawrd& box) { return box.NeedCount > 0; }) &&
           KeepRising(NewbieRoomReawrdList, &NewbieRoomReawrd::NeedCount);
}

}
