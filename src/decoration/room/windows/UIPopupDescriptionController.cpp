#include "decoration/room/windows/UIPopupDescriptionController.h"

#include "decoration/room/model/RoomManager.h"

namespace Game {

void UIPopupDescriptionController::OnOpen() {
    RoomWindowUtils::ShowCover(Child("Root/MiddleGroup/Mask/Icon"), args.roomId);
    RoomWindowUtils::ShowRate(Child("Root/MiddleGroup/DownLoadSlider"),
                              RoomManager::Instance().GetRoomDecorationRate(args.roomId));
}

}
