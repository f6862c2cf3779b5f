#pragma once
// Notes in the save when somebody last played on this device. By these times the player recognises a state of the game,
// and a state that knows all of another one's times has gone on from it.
#include <string>

#include "framework/Manager.h"

namespace Game {

class LastPlay : public Framework::Manager<LastPlay> {
public:
    LastPlay();
    void OnFrame() override;
    void OnPause(bool) override { secondsHere = 0; }

private:
    const std::string device;  // a second copy of the game on it is another one
    double secondsHere = 0;
};

}
