#include "decoration/room/windows/UIPopupChangeRoomController.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"

namespace Game {

void UIChangeRoomItem::Init(int room) {
    roomId = room;
    RoomManager& rooms = RoomManager::Instance();
    bool isUnlocked = rooms.IsUnLock(roomId);
    RoomWindowUtils::ShowCover(Child("Mask/Icon"), roomId);
    RoomWindowUtils::ShowName(Child("ContentGroup/Name"), roomId);
    Child("LockGroup").SetActive(!isUnlocked);
    Child("ContentGroup/FinishTag").SetActive(isUnlocked && rooms.IsFinish(roomId));
    Child("ContentGroup/BuildingTag").SetActive(isUnlocked && !rooms.IsFinish(roomId));
    auto& button = Child<Button>("ContentGroup/ButtonGroup/ButtonUpdate");
    button.GetNode().SetActive(isUnlocked && roomId != rooms.CurRoomId());
    button.clicked.Add({this, &UIChangeRoomItem::OnClick});
}

void UIChangeRoomItem::OnClick() {
    if (auto* window = UIManager::Opened<UIPopupChangeRoomController>())
        window->AnimCloseWindow(Unowned([room = roomId] { RoomWindowUtils::Enter(room); }));
}

void UIPopupChangeRoomController::OnOpen() {
    Node& content = Child("Root/MiddleGroup/Scroll View/Viewport/Content");
    for (UIChangeRoomItem* item : content.GetInChildren<UIChangeRoomItem>()) item->GetNode().Destroy();
    RoomManager& rooms = RoomManager::Instance();
    int current = rooms.GetIndexByRoomId(rooms.CurRoomId());
    const auto* binding = ::Decoration::DecorationConfigManager::GetNodeBindRoomConfigByRoomId(current);
    if (binding && args.rooms.empty()) args.rooms = binding->roomIndex;
    for (int index : args.rooms) {
        Node* item = Node::Copy(content.Child("Item1"), &content);
        item->SetName("Room" + std::to_string(index));
        item->SetActive(true);
        item->Attach<UIChangeRoomItem>()->Init(rooms.GetRoomIdByChapterIndex(index));
    }
}

}
