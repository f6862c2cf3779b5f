/*
 * Flies a node inside one coroutine, which counts down the delay, places the node once a frame and
 * then calls back. Both ways to start fill the same record; only a flight towards a node has
 * `destTransform` set.
 */
#include "spare/motion/FlyUnit.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"

namespace Game {

void FlyUnit::Start(Vec2 srcPos, Node& targetTransform, Vec2 controlPos, Node& transform, float totalTime, float delay,
                    Callback<> callback) {
    *this = {srcPos, controlPos, &targetTransform, targetTransform.Position(), totalTime, delay, callback, &transform};
    StartShared(Update(*this));
}

void FlyUnit::Start(Vec2 srcPos, Vec3 targetPos, Vec2 controlPos, Node& transform, float totalTime, float delay,
                    Callback<> callback) {
    *this = {srcPos, controlPos, nullptr, targetPos, totalTime, delay, callback, &transform};
    StartShared(Update(*this));
}

Vec2 FlyUnit::bezier(float t, Vec2 a, Vec2 b, Vec2 c) {
    // The last step usually overshoots: 0.51 s of 0.5 s gives 1.02, and the clamp makes it land
    // exactly on `c`.
    t = std::clamp(t, 0.f, 1.f);
    // Halfway between (0, 0), (0, 10) and (10, 10), p is (0, 5), q is (5, 10) and the result is
    // (2.5, 7.5).
    Vec2 p = a + (b - a) * t, q = b + (c - b) * t;
    return p + (q - p) * t;
}

Routine FlyUnit::Update(FlyUnit unit) {
    while (unit.timeDelay > 0) {
        unit.timeDelay -= float(Clock::FrameTime());
        co_await EndOfFrame();
    }
    // With a total time of zero the loop is skipped, so the node stays put and the callback still
    // runs.
    for (float tick = 0; unit.mover && tick < unit.timeTotal;) {
        tick += float(Clock::FrameTime());
        if (unit.destTransform) unit.destPos = unit.destTransform->Position();
        Vec2 point = bezier(tick / unit.timeTotal, unit.source, unit.control, unit.destPos.XY());
        unit.mover->SetPosition({point.x, point.y, unit.mover->Position().z});
        co_await EndOfFrame();
    }
    if (!unit.mover) co_return;
    // The callback may destroy the node, as that of TransformFly does, so its tweens end first.
    Tween::KillOf(unit.mover.Get());
    unit.callBack();
}

}
