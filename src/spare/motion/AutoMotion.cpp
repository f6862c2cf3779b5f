#include "spare/motion/AutoMotion.h"

#include <numbers>

#include "platform/core/Clock.h"
#include "platform/draw/Drawable.h"
#include "platform/scene/Node.h"
#include "platform/widgets/ScrollView.h"
#include "spare/motion/Body2D.h"

namespace Game::Motion {

namespace {

float TimeStep(Time time) {
    return static_cast<float>(time == Time::Unscaled ? Clock::UnscaledFrameTime() : Clock::FrameTime());
}

struct Timing {
    float duration;
    Easer ease;
    Time time = Time::Scaled;
};

// Reads a start value from the object in the first step, then calls `write(object, start, eased share)` once a frame.
template <class T, class Read, class Write>
Routine Eased(Ref<T> object, Timing timing, Read read, Write write) {
    if (!object) co_return;
    const auto start = std::invoke(read, *object);
    for (float elapsed = 0; elapsed < timing.duration;) {
        elapsed = std::min(elapsed + TimeStep(timing.time), timing.duration);
        write(*object, start, timing.ease(elapsed / timing.duration));
        co_await NextFrame();
        if (!object) co_return;
    }
    write(*object, start, 1.f);
}

// Unlike start + (target - start) * share, this gives exactly the target at 1.
template <class V>
V Blend(V start, V target, float share) {
    return share == 1 ? target : LerpUnclamped(start, target, share);
}

template <class V>
V BlendClamped(V start, V target, float share) {
    return Blend(start, target, std::clamp(share, 0.f, 1.f));
}

Quaternion RotationOf(const Node& node) {
    return Quaternion::Euler(node.LocalAngles());
}

Routine WaitFor(float remaining, Time time, Predicate isOver) {
    while (remaining > 0 && !(isOver && isOver())) {
        remaining -= TimeStep(time);
        co_await NextFrame();
    }
}

// Returns how far the present period has come, from 0 to 1.
float Phase(float duration, float offsetPercent) {
    double periods = duration != 0 ? Clock::GameTime() / duration + offsetPercent : 0;
    return static_cast<float>(periods - std::floor(periods));
}

}

namespace AutoMotion {

Routine MoveTo(Node& node, Vec3 target, float duration, Easer ease, Time time) {
    return Eased<Node>(&node, {duration, ease, time}, &Node::LocalPosition,
                       [target](Node& moved, Vec3 start, float e) { moved.SetLocalPosition(Blend(start, target, e)); });
}

Routine MoveFrom(Node& node, Vec3 start, float duration, Easer ease) {
    Routine back = MoveTo(node, node.LocalPosition(), duration, ease);
    node.SetLocalPosition(start);
    return back;
}

Routine MoveToRect(Node& node, Vec2 target, float duration, Easer ease, Time time) {
    return Eased<Node>(
        &node, {duration, ease, time}, &Node::AnchoredPosition,
        [target](Node& moved, Vec2 start, float e) { moved.SetAnchoredPosition(Blend(start, target, e)); });
}

Routine MoveTo(ScrollView& scroll, float share, float duration, Easer ease, Time time, ScrollAxis axis) {
    return Eased<ScrollView>(&scroll, {duration, ease, time}, &ScrollView::Position,
                             [share, axis](ScrollView& view, Vec2 start, float e) {
                                 if (axis == ScrollAxis::Horizontal)
                                     view.SetHorizontalPosition(Blend(start.x, share, e));
                                 else
                                     view.SetVerticalPosition(Blend(start.y, share, e));
                             });
}

Routine ScaleTo(Node& node, Vec3 target, float duration, Easer ease) {
    return Eased<Node>(&node, {duration, ease}, &Node::LocalScale,
                       [target](Node& scaled, Vec3 start, float e) { scaled.SetLocalScale(Blend(start, target, e)); });
}

Routine ScaleFrom(Node& node, Vec3 start, float duration, Easer ease) {
    Routine back = ScaleTo(node, node.LocalScale(), duration, ease);
    node.SetLocalScale(start);
    return back;
}

Routine CurveTo(Node& node, Vec3 control, Vec3 target, float duration, Easer ease) {
    return Eased<Node>(&node, {duration, ease}, &Node::LocalPosition,
                       [control, target](Node& moved, Vec3 start, float e) {
                           moved.SetLocalPosition(Blend(Blend(start, control, e), Blend(control, target, e), e));
                       });
}

Routine CurveFrom(Node& node, Vec3 control, Vec3 start, float duration, Easer ease) {
    Routine back = CurveTo(node, control, node.LocalPosition(), duration, ease);
    node.SetLocalPosition(start);
    return back;
}

Routine SpinTo(Body2D& body, float startSpeed, float endSpeed, float duration, Easer ease) {
    return Eased<Body2D>(
        &body, {duration, ease}, [startSpeed](Body2D&) { return startSpeed; },
        [endSpeed](Body2D& spun, float start, float e) { spun.angularVelocity = Blend(start, endSpeed, e); });
}

Routine ShiftTo(float from, float target, float duration, Easer ease, Callback<float> step) {
    return Eased<Node>(
        &Node::Root(), {duration, ease, Time::Unscaled}, [from](Node&) { return from; },
        [target, step](Node&, float start, float e) { step(Blend(start, target, e)); });
}

Routine MoveToTransform(Node& node, Node& target, float duration, Easer ease) {
    return Eased<Node>(&node, {duration, ease}, &Node::Position,
                       [goal = Ref<Node>(&target)](Node& moved, Vec3 start, float e) {
                           if (goal) moved.SetPosition(BlendClamped(start, goal->Position(), e));
                       });
}

Routine RotateTo(Node& node, Quaternion target, float duration, Easer ease) {
    return Eased<Node>(&node, {duration, ease}, RotationOf, [target](Node& turned, Quaternion start, float e) {
        turned.SetLocalAngles(Quaternion::Lerp(start, target, e).Angles());
    });
}

Routine RotateFrom(Node& node, Quaternion start, float duration, Easer ease) {
    Routine back = RotateTo(node, RotationOf(node), duration, ease);
    node.SetLocalAngles(start.Angles());
    return back;
}

Routine VelocityTo(Body2D& body, Vec2 target, float duration, Easer ease) {
    return Eased<Body2D>(&body, {duration, ease}, &Body2D::velocity, [target](Body2D& moved, Vec2 start, float e) {
        moved.velocity = BlendClamped(start, target, e);
    });
}

Routine ColorTo(Drawable& drawable, Color target, float duration, Easer ease, Time time) {
    return Eased<Drawable>(
        &drawable, {duration, ease, time}, &Drawable::GetColor,
        [target](Drawable& tinted, Color start, float e) { tinted.SetColor(BlendClamped(start, target, e)); });
}

Routine ColorFrom(Drawable& drawable, Color start, float duration, Easer ease, Time time) {
    return Eased<Drawable>(
        &drawable, {duration, ease, time}, &Drawable::GetColor,
        [start](Drawable& tinted, Color own, float e) { tinted.SetColor(BlendClamped(start, own, e)); });
}

Routine Shake(Ref<Node> node, Vec3 amount, float duration) {
    if (!node) co_return;
    const Vec3 rest = node->LocalPosition();
    auto offset = [](float most) { return Random::Shared().Float(-most, most); };
    while (node && duration > 0) {
        duration -= TimeStep(Time::Unscaled);
        node->SetLocalPosition(rest + Vec3{offset(amount.x), offset(amount.y), offset(amount.z)});
        co_await NextFrame();
    }
    if (node) node->SetLocalPosition(rest);
}

Routine Shake(Ref<Node> node, float amount, float duration) {
    return Shake(node, Vec3{amount, amount, amount}, duration);
}

Routine Wait(float duration) {
    return WaitFor(duration, Time::Scaled, nullptr);
}

Routine WaitUnscaledTime(float duration) {
    return WaitFor(duration, Time::Unscaled, nullptr);
}

Routine WaitUntil(Predicate predicate) {
    while (!predicate()) co_await NextFrame();
}

Routine WaitTimeUntil(Predicate predicate, float duration) {
    return WaitFor(duration, Time::Scaled, std::move(predicate));
}

float Loop(float duration, float from, float to, float offsetPercent) {
    return LerpUnclamped(from, to, Phase(duration, offsetPercent));
}

Vec3 Loop(float duration, Vec3 from, Vec3 to, float offsetPercent) {
    return Lerp(from, to, Phase(duration, offsetPercent));
}

Quaternion Loop(float duration, Quaternion from, Quaternion to, float offsetPercent) {
    return Quaternion::Lerp(from, to, Phase(duration, offsetPercent));
}

float Wave(float duration, float from, float to, float offsetPercent) {
    return LerpUnclamped(from, to, (1 + std::sin(2 * std::numbers::pi_v<float> * Phase(duration, offsetPercent))) / 2);
}

Vec3 Wave(float duration, Vec3 from, Vec3 to, float offsetPercent) {
    return Lerp(from, to, Wave(duration, 0, 1, offsetPercent));
}

Quaternion Wave(float duration, Quaternion from, Quaternion to, float offsetPercent) {
    return Quaternion::Lerp(from, to, Wave(duration, 0, 1, offsetPercent));
}

bool Chance(float probability) {
    return Random::Shared().Float(0, 1) < probability;
}

}

}
