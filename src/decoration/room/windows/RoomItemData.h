#pragma once
#include "framework/Game.h"
#include "platform/core/Object.h"
#include "platform/scene/Node.h"

namespace Game {

enum class RoomGroupType : int { None = -1, Normal, Finish, Lock, ComingSoon };

// One of the four looks of a row in the room list. The row decides which of them is shown.
class RoomItemData : public Object {
public:
    void InitData(Node& group, RoomGroupType type);
    void InitRoomId(int room);
    void UpdateUI();
    void ShowHideDownLoad(bool isShow);  // A download takes the place of the group's controls.
    void ShowRoomView();

    Ref<Node> groupObj;

private:
    bool CanEnter() const { return groupType == RoomGroupType::Normal || groupType == RoomGroupType::Finish; }

    RoomGroupType groupType = RoomGroupType::None;
    int roomId = -1;
};

}
