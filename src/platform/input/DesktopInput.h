#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "platform/core/Math.h"

union SDL_Event;

namespace Platform {

// Turns what the window hears into input of the game: the mouse is the first finger, Escape is the back key. The
// program's main loop owns one and hands it every event.
class DesktopInput {
public:
    void Take(const SDL_Event& event);

private:
    void TakeKey(int key, bool isRepeated);
    void TakeFinger(const SDL_Event& event);
    void BreakOff();

    Vec2 mouse;
    bool mouseIsDown = false;
    std::vector<std::optional<int64_t>> fingers;  // of the touch screen; their places are the pointer numbers
};

}
