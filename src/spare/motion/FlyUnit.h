#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/time/Routine.h"

namespace Platform {
class Node;
}

namespace Game {

// Moves one node along a quadratic Bézier curve without tweens, a step at the end of each frame. The flight works on
// its own copy of this record, and ends silently if the node is destroyed.
struct FlyUnit {
    // Follows a target that may move. If the target is destroyed, the flight goes on to where it was last.
    void Start(Vec2 srcPos, Node& targetTransform, Vec2 controlPos, Node& transform, float totalTime = 1,
               float delay = 0, Callback<> callback = {});
    void Start(Vec2 srcPos, Vec3 targetPos, Vec2 controlPos, Node& transform, float totalTime = 1, float delay = 0,
               Callback<> callback = {});

    static Vec2 bezier(float t, Vec2 a, Vec2 b, Vec2 c);

    static Routine Update(FlyUnit unit);

    Vec2 source, control;
    Ref<Node> destTransform;
    Vec3 destPos;
    float timeTotal = 0, timeDelay = 0;
    Callback<> callBack;
    Ref<Node> mover;
};

}
