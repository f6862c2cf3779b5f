#pragma once
// Eased changes as routines. Unlike tweens they can be awaited, and they stop with the routine that runs them:
//
//   using namespace Motion;
//   co_await AutoMotion::MoveTo(*frog, pad, 0.4f, EaseType::QuadOut);
//   co_await AutoMotion::Shake(*frog, 3, 0.2f);
//
// Each reads its start value in its first step and writes the exact end value one frame after the time is up. One that
// is stopped leaves the value where it was, and one whose object died ends.
#include <functional>
#include <vector>

#include "common/motion/Quaternion.h"
#include "common/random/Choice.h"
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "spare/motion/Easer.h"

namespace Platform {
class Drawable;
class ScrollView;
}

namespace Game::Motion {

class Body2D;
using Predicate = std::function<bool()>;
enum class Time { Scaled, Unscaled };  // unscaled motion goes on while the game is paused
enum class ScrollAxis { Horizontal, Vertical };

namespace AutoMotion {

// ---- These overshoot with their curve. The From forms jump to the start inside the call and move back from there.

Routine MoveTo(Node& node, Vec3 localTarget, float duration, Easer ease = {}, Time time = Time::Scaled);
Routine MoveFrom(Node& node, Vec3 localStart, float duration, Easer ease = {});
Routine MoveToRect(Node& node, Vec2 anchoredTarget, float duration, Easer ease = {}, Time time = Time::Scaled);
Routine MoveTo(ScrollView& scroll, float share, float duration, Easer ease = {}, Time time = Time::Scaled,
               ScrollAxis axis = ScrollAxis::Horizontal);
Routine ScaleTo(Node& node, Vec3 target, float duration, Easer ease = {});
Routine ScaleFrom(Node& node, Vec3 start, float duration, Easer ease = {});
Routine CurveTo(Node& node, Vec3 control, Vec3 localTarget, float duration, Easer ease = {});  // a quadratic Bézier
Routine CurveFrom(Node& node, Vec3 control, Vec3 localStart, float duration, Easer ease = {});
Routine SpinTo(Body2D& body, float startSpeed, float endSpeed, float duration, Easer ease);
Routine ShiftTo(float from, float target, float duration, Easer ease, Callback<float> step);  // on unscaled time

// ---- These never pass their target.

Routine MoveToTransform(Node& node, Node& target, float duration, Easer ease = {});  // follows a target that moves
Routine RotateTo(Node& node, Quaternion localTarget, float duration, Easer ease = {});
Routine RotateFrom(Node& node, Quaternion localStart, float duration, Easer ease = {});
Routine VelocityTo(Body2D& body, Vec2 target, float duration, Easer ease);
Routine ColorTo(Drawable& drawable, Color target, float duration, Easer ease = {}, Time time = Time::Scaled);
// Unlike the other From forms, it changes nothing before its first step.
Routine ColorFrom(Drawable& drawable, Color start, float duration, Easer ease = {}, Time time = Time::Scaled);

// ---- Shaking and waiting

Routine Shake(Ref<Node> node, Vec3 amount, float duration);  // on unscaled time; it ends where it began
Routine Shake(Ref<Node> node, float amount, float duration);
// A wait that is already over ends without taking a frame.
Routine Wait(float duration);
Routine WaitUnscaledTime(float duration);
Routine WaitUntil(Predicate predicate);
Routine WaitTimeUntil(Predicate predicate, float duration);  // ends with whichever comes first

// ---- Oscillators on game time. `duration` is the period, and `offsetPercent` shifts the phase by a share of it.

float Loop(float duration, float from, float to, float offsetPercent = 0);  // a sawtooth
Vec3 Loop(float duration, Vec3 from, Vec3 to, float offsetPercent = 0);
Quaternion Loop(float duration, Quaternion from, Quaternion to, float offsetPercent = 0);
float Wave(float duration, float from, float to, float offsetPercent = 0);  // a sine that starts in the middle
Vec3 Wave(float duration, Vec3 from, Vec3 to, float offsetPercent = 0);
Quaternion Wave(float duration, Quaternion from, Quaternion to, float offsetPercent = 0);

// ---- Chance

bool Chance(float probability);
template <class T>
T PickOne(const std::vector<T>& list) {
    return IListExtensions::RandomPickOne(list);
}
template <class T, class... More>
T Choose(T first, More... more) {
    return PickOne(std::vector<T>{first, more...});
}

}

}
