#pragma once
// The small windows around June's Attic.
#include <string>

#include "events/kit/views/EventWindow.h"
#include "events/minigames/newbie_room/NewbieRoomModel.h"

namespace Game {

struct NewbieRoomStartArgs {
    std::string source = "1";  // for analytics: "1" for a tap on an icon, "2" when it opens by itself
};

// Invites the player into the attic, which starts the event, or says at which level it opens.
class UIPopupNewbieRoomStartController : public EventWindow<NewbieRoomStartArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;
};

// The attic is furnished. The player goes on to the board.
class UIPopupNewbieRoomEndController : public EventWindow<> {
    void PrivateAwake() override;
    void OnOpen() override { Attic().Storage().isGoodbyeDue = false; }
};

}
