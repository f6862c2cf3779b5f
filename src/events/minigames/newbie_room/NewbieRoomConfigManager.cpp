#include "events/minigames/newbie_room/NewbieRoomConfigManager.h"

namespace Config {

void NewbieRoomConfigManager::Check(Game::SheetCheck& check) {
    using Room = NewbieRoomConfig;
    using Box = NewbieRoomReawrd;
    check.HasRows(NewbieRoomConfigList, NewbieRoomTaskList, NewbieRoomReawrdList);
    check.Entries(NewbieRoomNodeList, &NewbieRoomNode::ItemArr, 1);
    check.Entries(NewbieRoomConfigList, &Room::NodeChapter, 1);
    check.Names(NewbieRoomConfigList, &Room::NodeChapter, NewbieRoomNodeList);
    check.Once(NewbieRoomConfigList, &Room::NodeChapter, &Room::Id);
    check.AboveZero(NewbieRoomTaskList, &NewbieRoomTask::NeedCount);
    check.Each(NewbieRoomReawrdList, &Box::Id, "a box on the bar", [](int id) { return id >= 1 && id <= Boxes; });
    check.Goods(NewbieRoomReawrdList, &Box::RewardId, &Box::RewardCount);
    check.AboveZero(NewbieRoomReawrdList, &Box::NeedCount);
    check.Rising(NewbieRoomReawrdList, &Box::NeedCount);
    // The prize of the last box leads to the end of the room.
    check.Each(NewbieRoomReawrdList, &Box::NeedCount, "reached with the last piece", [this](const Box& box) {
        return &box + 1 != NewbieRoomReawrdList.end() ||
               std::cmp_equal(int{box.NeedCount}, NewbieRoomConfigList[0].NodeChapter.size());
    });
}

}
