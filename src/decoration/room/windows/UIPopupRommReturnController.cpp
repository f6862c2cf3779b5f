#include "decoration/room/windows/UIPopupRommReturnController.h"

#include "decoration/world/model/DecoManager.h"

namespace Game {

void UIPopupRommReturnController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonUpdate", [this] { OnCloseClicked(); });
}

void UIPopupRommReturnController::OnCloseClicked() {
    AnimCloseWindow(Unowned([finishRoomId = args.roomId] { DecoManager::Instance().TransToWorld(finishRoomId); }));
}

bool UIPopupRommReturnController::OnBack() {
    OnCloseClicked();
    return true;
}

}
