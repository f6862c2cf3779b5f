#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Game {

class DecoWorld;

// Tells a tap on a place from a long press, which selects it, and from a drag, which is the camera's business. The
// world's view owns it and steps it once a frame.
class WorldTouch {
public:
    enum class TouchStatus { None, Begin, ArrowTip, LongPress };

    explicit WorldTouch(DecoWorld& world) : world(world) {}
    void Update();
    TouchStatus Status() const { return status; }

private:
    void Begin(Vec2 position);
    void Tap();
    void EndEarly();  // before it has become a long press
    bool TouchValidTest(Vec2 position) const;

    DecoWorld& world;
    TouchStatus status = TouchStatus::None;
    Vec2 startPosition;  // screen pixels
    double startTime = 0;
};

}
