#pragma once
#include "decoration/room/windows/RoomWindowUtils.h"
#include "ui/windows/Window.h"

namespace Game {

// Tells that the rooms of a place on the lane are finished. Every way of closing it leads back to the lane.
class UIPopupRommReturnController : public Window<RoomArgs> {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override;
    bool OnBack() override;
};

}
