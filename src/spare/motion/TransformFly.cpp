/*
 * Works out one control point for a flight, then launches each node along that curve with FlyUnit.
 * The template's copies differ only in their flight time, which spaces out their arrivals. On
 * arrival a node is destroyed and its index goes to the caller's callback through DelayCall.
 */
#include "spare/motion/TransformFly.h"

#include "platform/core/Random.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "spare/motion/FlyUnit.h"

namespace Game::TransformFly {
namespace {

constexpr float betweenCopies = 0.1f;

// What the copies of one flight share.
struct Route {
    Vec3 from;
    Vec2 control;
    const Node* attachEffect;
    // A reference to the caller's data, valid only during the launch. Whatever is needed on
    // arrival must be copied out of the route.
    const FlyData& data;
    Callback<int> callback;
    float delayCallback;
};

// The target is a node to follow, or a point.
template <class Target>
void Launch(Node& node, Target& target, const Route& route, int index) {
    node.SetPosition(route.from);
    node.SetActive(true);
    if (route.attachEffect) Node::Copy(*route.attachEffect, &node)->SetLocalPosition({});
    // With a duration of 0.5 the copies 0, 1 and 2 take 0.5, 0.6 and 0.7 s. The scaling takes as
    // long as the flight.
    float seconds = route.data.duration + betweenCopies * float(index);
    if (route.data.scaleAnimate) Tween::Scale(node, route.data.scaleTo, seconds);
    // Runs long after the route is gone, so it holds its own callback, delay and index. The
    // delayed call is a routine apart from the node, which is destroyed first.
    auto arrive = [&node, callback = route.callback, delay = route.delayCallback, index] {
        node.Destroy();
        StartShared(DelayCall(delay, callback, index));
    };
    // The type of `target` picks the overload of Start: a node is followed, a point stays fixed.
    FlyUnit().Start(route.from.XY(), target, route.control, node, seconds, 0, {&node, arrive});
}

template <class Target>
float LaunchCopies(const Node& flyTemplate, Node& parent, Target& target, const Route& route) {
    for (int i = 0; i < route.data.objCount; ++i) {
        Node& copy = *Node::Copy(flyTemplate, &parent);
        copy.SetLocalAngles({});
        Launch(copy, target, route, i);
    }
    // Three copies with a duration of 0.5 give 0.8 s, while the last one lands after 0.7 s.
    return float(route.data.objCount) * betweenCopies + route.data.duration;
}

}

float FlyToTargetTransform(Vec3 srcPos, Node& targetTransform, const Node& flyTemplate, const Node* attachEffect,
                           Node& parent, const FlyData& data, Callback<int> callback, float delayCallback) {
    // Computed once from where the target is now. If it moves, the end of the curve follows but
    // the control point stays, and all copies share it.
    Vec2 control = getControlType(data.controlType, srcPos, targetTransform.Position());
    return LaunchCopies(flyTemplate, parent, targetTransform,
                        {srcPos, control, attachEffect, data, callback, delayCallback});
}

float FlyToTargetTransform(const Node& source, Node& target, const Node& flyTemplate, const Node* attachEffect,
                           Node& parent, const FlyData& data, Callback<int> callback) {
    return FlyToTargetTransform(source.Position(), target, flyTemplate, attachEffect, parent, data,
                                std::move(callback));
}

float FlyToTargetPos(Vec3 srcPos, Vec3 targetPos, const Node& flyTemplate, const Node* attachEffect, Node& parent,
                     const FlyData& data, Callback<int> callback, float delayCallback) {
    Vec2 control = getControlType(data.controlType, srcPos, targetPos);
    return LaunchCopies(flyTemplate, parent, targetPos, {srcPos, control, attachEffect, data, callback, delayCallback});
}

float FlyToTargetPosByOne(Vec3 srcPos, Vec3 targetPos, Node& flyTemplate, const Node* attachEffect, const FlyData& data,
                          Callback<int> callback, float delayCallback) {
    Vec2 control = getControlType(data.controlType, srcPos, targetPos);
    // Index 0 adds no extra time, so the flight takes exactly the duration.
    Launch(flyTemplate, targetPos, {srcPos, control, attachEffect, data, callback, delayCallback}, 0);
    return data.duration;
}

Vec2 getControlType(ControlType controlType, Vec3 source, Vec3 target) {
    Vec2 start = source.XY(), way = target.XY() - start;
    if (controlType == ControlType::Custom) {
        Random& dice = Random::Shared();
        // From (0, 0) to (6, 6) x falls between 3 and 6 and y between -3 and -2, so the curve
        // first sets off away from the target's height.
        return {start.x + way.x * dice.Float(1 / 2.f, 1), start.y - way.y * dice.Float(1 / 3.f, 1 / 2.f)};
    }
    // `side` is the way turned clockwise by a quarter. Left goes one unit from the middle towards
    // it, Right one unit away. From (0, 0) to (-22, 4) the middle is (-11, 2) and `side` is (4,
    // 22), 25 units apart, which gives (-10.4, 2.8) or (-11.6, 1.2).
    Vec2 middle = start + way / 2, side{way.y, -way.x};
    float distance = (side - middle).Length();
    // The two early results avoid a division by zero; for Left, the second also keeps the step
    // from passing `side`.
    if (controlType == ControlType::Right) return distance == 0 ? side : middle - (side - middle) / distance;
    return distance <= 1 ? side : middle + (side - middle) / distance;
}

Routine DelayCall(float delay, Callback<int> action, int param1) {
    if (delay >= 0) co_await Seconds(delay);
    action(param1);
}

}
