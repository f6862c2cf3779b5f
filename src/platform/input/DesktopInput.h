#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "platform/core/Math.h"

union SDL_Event;

namespace Platform {

// Translates window events into game input: the mouse is the first finger and Escape is the back key. The main loop
// owns one and passes it every event.
class DesktopInput {
public:
    void Take(const SDL_Event& event);

private:
    void TakeKey(int key, bool isRepeated);
    void TakeFinger(const SDL_Event& event);
    void Cancel();

    Vec2 mouse;
    bool mouseIsDown = false;
    std::vector<std::optional<int64_t>> fingers;  // touch ids, indexed by pointer number
};

}
