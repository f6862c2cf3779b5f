#pragma once
#include <cstdint>

#include "framework/Game.h"

namespace Game {

// Lives while the game answers a press of a button, a toggle or the back key, and lets it be heard: by what the answer
// begins to play, or else by a click.
class PressSound {
public:
    // A press that shows is heard in any case. One beside a window or of the back key is not if it does nothing.
    explicit PressSound(bool shows);
    ~PressSound();
    PressSound(const PressSound&) = delete;

private:
    const bool shows;
    const int firstSound;
    const uint64_t picture;
};

}
