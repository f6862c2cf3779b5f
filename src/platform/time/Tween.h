#pragma once
// Changes over time.
//
//   Tween::Scale(*node, {1.1f, 1.1f, 1}, 0.16f).SetEase(Ease::OutBack).OnEnd({this, [this] { ... }});
//   Sequence().Append(Tween::MoveLocal(*icon, up, 0.28f)).Join(Tween::Fade(*icon, 0, 0.1f)).Interval(1).Call(f);
//
// The start value is read when the tween begins, after its delay. Each step writes, then calls OnStep; OnEnd comes
// once, after the exact end value. A duration of 0 or less writes the end value and calls back in the next tween step.
// Tweens have no owner: they go on while their node is hidden and end silently when it died. A new tween does not
// cancel an old one on the same property.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/time/Ease.h"
#include "platform/time/Timers.h"

namespace Platform {

class Node;
class Object;
class Camera;
class ScrollView;
class Slider;
namespace Detail {
class Change;
class TweenState;
}

enum class LoopKind { Restart, BackAndForth };

class Tween {
public:
    Tween() = default;

    // Placement: Move writes the world position, MoveLocal the local one, MoveAnchored the anchored one. The axis forms
    // write only their own axis.
    static Tween Move(Node& node, Vec3 to, float seconds);
    static Tween MoveLocal(Node& node, Vec3 to, float seconds);
    static Tween MoveLocalX(Node& node, float to, float seconds);
    static Tween MoveLocalY(Node& node, float to, float seconds);
    static Tween MoveAnchored(Node& node, Vec2 to, float seconds);
    static Tween MoveAnchoredX(Node& node, float to, float seconds);
    static Tween MoveAnchoredY(Node& node, float to, float seconds);
    static Tween Rotate(Node& node, Vec3 toDegrees, float seconds);  // local angles, the shortest way
    static Tween Scale(Node& node, Vec3 to, float seconds);
    static Tween Scale(Node& node, float to, float seconds) { return Scale(node, Vec3{to, to, to}, seconds); }
    static Tween Size(Node& node, Vec2 to, float seconds);
    // Looks: Fade changes the node's group if it has one, else its picture or text.
    static Tween Fade(Node& node, float toAlpha, float seconds);
    static Tween Colour(Node& node, Color to, float seconds);
    static Tween Fill(Node& node, float to, float seconds);
    // Through points, beginning at the first listed one wherever the node is. Smooth: Catmull-Rom, 10 pieces a segment.
    static Tween Path(Node& node, std::vector<Vec3> worldPoints, float seconds, bool smooth);
    static Tween PathLocal(Node& node, std::vector<Vec3> localPoints, float seconds, bool smooth);
    static Tween Value(Slider& slider, float to, float seconds);
    static Tween Scroll(ScrollView& view, Vec2 toShares, float seconds);
    static Tween CameraSize(Camera& camera, float to, float seconds);
    // Anything else. Ints round half to even.
    static Tween Float(float from, float to, float seconds, Callback<float> step);
    static Tween Int(int64_t from, int64_t to, float seconds, Callback<int64_t> step);
    static Tween Property(const Object* target, std::function<float()> read, std::function<void(float)> write, float to,
                          float seconds);
    // A call that is swept along when tweens are killed with completion.
    static Tween Delayed(float seconds, Callback<> call);

    Tween& SetEase(Ease ease);
    Tween& SetEase(std::vector<CurveKey> curve);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);  // -1 and 2147483647 are endless
    Tween& SetClock(ClockKind clock);
    Tween& SetTarget(const Object* target);  // for KillOf; the node is set already
    Tween& SetName(std::string name);        // for KillNamed
    Tween& OnStep(Callback<> call);
    Tween& OnEnd(Callback<> call);

    bool IsRunning() const;
    void Kill(bool complete = false);  // with completion: end value, then OnEnd; plain: neither
    static int KillOf(const Object* target, bool complete = false);
    static int KillNamed(const std::string& name, bool complete = false);
    static void KillAll(bool complete = false);  // end values first, then the end calls once, after the sweep

    const std::shared_ptr<Detail::TweenState>& State() const { return state; }

protected:
    Tween(const Object* target, float seconds, std::unique_ptr<Detail::Change> change);
    std::shared_ptr<Detail::TweenState> state;
};

// Tweens on one time line. The end comes after the last part, even one that outlasts the visible motion. Delay, loops
// and easing set here are for the whole. Killing goes by the sequence: its parts are not found by target or name.
// Going back and forth, calls and ends of parts are told on the way forth.
class Sequence : public Tween {
public:
    Sequence();
    Sequence& Append(Tween tween);            // after everything so far
    Sequence& Join(Tween tween);              // together with the last added one
    Sequence& Insert(float at, Tween tween);  // also past the present end
    Sequence& Interval(float seconds);
    Sequence& Call(Callback<> call);  // after everything so far
    Sequence& InsertCall(float at, Callback<> call);

private:
    Sequence& Add(double at, const Tween& tween);
    double lastAt = 0;
};

// For the frame loop, once a frame after the routines.
void StepTweens();

}
