#include "events/minigames/newbie_room/NewbieRoomConfigManager.h"

#include <algorithm>
#include <utility>

namespace Config {

// Each piece may reach one box at most, and the last piece the last box: its prize leads to the end of the room.
bool NewbieRoomConfigManager::IsSound() const {
    using std::ranges::all_of;
    const NewbieRoomConfig* room = NewbieRoomConfigList.First();
    if (!room || room->NodeChapter.empty() || NewbieRoomTaskList.IsEmpty() || NewbieRoomReawrdList.Count() != Boxes)
        return false;
    int pieces = static_cast<int>(room->NodeChapter.size()), reached = 0;
    auto isSoundPiece = [&](int id) {
        const NewbieRoomNode* node = NewbieRoomNodeList.Find(id);
        return node && !node->ItemArr.empty();
    };
    auto isSoundBox = [&](const NewbieRoomReawrd& box) {
        return std::exchange(reached, box.NeedCount) < box.NeedCount && !box.RewardId.empty() &&
               box.RewardId.size() == box.RewardCount.size();
    };
    return all_of(room->NodeChapter, isSoundPiece) && all_of(NewbieRoomReawrdList, isSoundBox) && reached == pieces &&
           all_of(NewbieRoomTaskList, [](const NewbieRoomTask& task) { return task.NeedCount > 0; });
}

}
