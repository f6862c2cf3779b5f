#include "decoration/room/windows/RoomItemData.h"

#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "decoration/room/windows/UIChooseRoomController.h"
#include "platform/widgets/Button.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void RoomItemData::InitData(Node& group, RoomGroupType type) {
    groupObj = &group;
    groupType = type;
    if (CanEnter()) group.Child<Button>("ButtonEnter").clicked.Add({this, &RoomItemData::ShowRoomView});
}

void RoomItemData::InitRoomId(int room) {
    roomId = room;
    RoomWindowUtils::ShowCover(groupObj->Child("Icon"), roomId);
    if (groupType != RoomGroupType::Normal || roomId != RoomManager::Instance().GetActivityRoomId()) return;
    Node* button = &groupObj->Child("ButtonEnter");
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::ThemeDecorationEnterActivityRoom, button,
                                              {.topLayers = {button}});
}

void RoomItemData::UpdateUI() {
    RoomWindowUtils::ShowName(groupObj->Child("NameGroup/TextTitle"), roomId);
    if (groupType == RoomGroupType::Normal)
        RoomWindowUtils::ShowRate(groupObj->Child("Slider"), RoomManager::Instance().GetRoomDecorationRate(roomId));
}

void RoomItemData::ShowHideDownLoad(bool isShow) {
    if (!CanEnter()) return;
    groupObj->Child(groupType == RoomGroupType::Normal ? "Slider" : "CompletedGroup").SetActive(!isShow);
    groupObj->Child("ButtonEnter").SetActive(!isShow);
}

void RoomItemData::ShowRoomView() {
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ThemeDecorationEnterActivityRoom);
    if (roomId == RoomManager::Instance().CurRoomId()) return UIManager::Close<UIChooseRoomController>();
    RoomWindowUtils::Enter(roomId, [] { UIManager::Close<UIChooseRoomController>(); });
}

}
