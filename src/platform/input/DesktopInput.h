#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/Math.h"
#include "platform/core/Object.h"

union SDL_Event;

namespace Platform {

class Node;

// Translates window events into game input: the mouse is the first finger and Escape is the back key. The main loop
// owns one and passes it every event.
class DesktopInput {
public:
    void Take(const SDL_Event& event);

private:
    void TakeKey(int key, bool isRepeated);
    void Compose(uint32_t windowId, const char* letters);
    void LeaveComposing();
    void TakeFinger(const SDL_Event& event);
    void Cancel();

    Vec2 mouse;
    bool mouseIsDown = false;
    std::vector<std::optional<int64_t>> fingers;  // touch ids, indexed by pointer number
    std::string composed;  // what an input method is putting together, and the field in which it does
    Ref<Node> composer;
    std::string left;  // what it had put together when that field was left; it may still type that once
};

}
