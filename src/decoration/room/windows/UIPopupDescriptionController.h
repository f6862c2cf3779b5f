#pragma once
#include "decoration/room/windows/RoomWindowUtils.h"
#include "ui/windows/Window.h"

namespace Game {

// Shows how far the room is that a place on the lane waits for. The place's help bubble opens it.
class UIPopupDescriptionController : public Window<RoomArgs> {
    void OnOpen() override;
};

}
