#pragma once
#include "services/audio/AudioManager.h"
#include "ui/windows/Window.h"

namespace Game {

struct CloseRoomArgs {
    Callback<> onCloseAction;
};

// A lone close button above a room that is on display. It stops the room's sounds.
class CloseRoomViewController : public Window<CloseRoomArgs> {
    void PrivateAwake() override {
        isPlayDefaultAudio = false;
        BindClick("ButtonClose", [this] { Leave(); });
    }
    void Leave() {
        AudioManager::StopAllSound();
        CloseNow();
        args.onCloseAction();
    }
};

}
