#include "decoration/room/windows/UIUnlockRoomController.h"

#include "config/NewWorld.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/UIPopupRommReturnController.h"
#include "home/window/UIHomeMainController.h"

namespace Game {

namespace {

bool ContinuesPlace(int roomId) {
    int index = RoomManager::Instance().GetIndexByRoomId(roomId);
    const auto* binding = ::Decoration::DecorationConfigManager::GetNodeBindRoomConfigByRoomId(index);
    return binding && binding->roomIndex.front() != index;
}

}

void UIUnlockRoomController::OpenUnlockRoomWindow(int nextRoomId) {
    if (!Config::isNewWorld() || ContinuesPlace(nextRoomId)) {
        UIManager::Open<UIUnlockRoomController>({nextRoomId});
        return;
    }
    RoomManager& rooms = RoomManager::Instance();
    if (nextRoomId > 0) {
        rooms.SetCurRoomId(nextRoomId);
        rooms.SaveUnLockStorageRoom(nextRoomId);
    }
    UIManager::Open<UIPopupRommReturnController>({rooms.CurRoomId()});
}

void UIUnlockRoomController::PrivateAwake() {
    UIHomeMainController::UpdateRoomBubbles();
    BindClick("Root/MiddleGroup/ButtonUnlock", [this] {
        RoomManager::Instance().UnLockRoom(args.roomId);
        CloseNow();
    });
}

void UIUnlockRoomController::OnOpen() {
    RoomWindowUtils::ShowName(Child("Root/MiddleGroup/LockGroup/NameGroup/TextTitle"), args.roomId);
    RoomWindowUtils::ShowCover(Child("Root/MiddleGroup/LockGroup/Icon"), args.roomId);
}

}
