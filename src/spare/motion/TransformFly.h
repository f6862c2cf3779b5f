#pragma once
// Flies copies of a view with FlyUnit. All copies start at once and arrive 0.1 s apart. The flights return their total
// time, and call back with the index of each copy: at once if `delayCallback` is negative, otherwise that much later.
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/time/Routine.h"

namespace Platform {
class Node;
}

namespace Game::TransformFly {

enum class ControlType : int { Left, Right, Custom };

struct FlyData {
    int objCount = 3;
    float duration = 0.5f;  // of the first copy
    bool scaleAnimate = false;
    float scaleTo = 1;
    ControlType controlType = ControlType::Left;
    Ref<Node> targetTF;  // is carried for the caller

    static FlyData defaultOne() { return {}; }
};

// `attachEffect` may be null; otherwise each flying node carries a copy of it.
float FlyToTargetTransform(Vec3 srcPos, Node& targetTransform, const Node& flyTemplate, const Node* attachEffect,
                           Node& parent, const FlyData& data, Callback<int> callback, float delayCallback = -1);
float FlyToTargetTransform(const Node& source, Node& target, const Node& flyTemplate, const Node* attachEffect,
                           Node& parent, const FlyData& data, Callback<int> callback);
float FlyToTargetPos(Vec3 srcPos, Vec3 targetPos, const Node& flyTemplate, const Node* attachEffect, Node& parent,
                     const FlyData& data, Callback<int> callback, float delayCallback = -1);
// Flies the node itself, once, and destroys it on arrival.
float FlyToTargetPosByOne(Vec3 srcPos, Vec3 targetPos, Node& flyTemplate, const Node* attachEffect, const FlyData& data,
                          Callback<int> callback, float delayCallback = -1);

Vec2 getControlType(ControlType controlType, Vec3 source, Vec3 target);  // returns the curve's control point
Routine DelayCall(float delay, Callback<int> action, int param1);

}
