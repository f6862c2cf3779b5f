#pragma once
#include "decoration/room/windows/RoomWindowUtils.h"
#include "ui/windows/Window.h"

namespace Game {

// Announces the next room when one is finished. Its button unlocks the room.
class UIUnlockRoomController : public Window<RoomArgs> {
public:
    // On the lane, a room that belongs to another place is only saved, and the player is offered the way back.
    static void OpenUnlockRoomWindow(int nextRoomId);

    void PrivateAwake() override;

private:
    void OnOpen() override;
};

}
