#pragma once
// The implementation of a tween: a timeline that can seek to any time. A sequence is a timeline of timelines. Callbacks
// fire only when seeking forwards.
#include <memory>
#include <string>
#include <vector>

#include "platform/core/Callback.h"
#include "platform/core/Object.h"
#include "platform/time/Ease.h"
#include "platform/time/Timers.h"

namespace Platform {

enum class LoopKind;

namespace Detail {

// Defers the tweens' step and end callbacks until this object is destroyed.
class CallsAfterwards {
public:
    CallsAfterwards();
    ~CallsAfterwards();

private:
    std::vector<Callback<>> calls;
};

// What a tween changes.
class Change {
public:
    virtual ~Change() = default;
    virtual void Begin() = 0;             // reads the start value
    virtual void Write(float share) = 0;  // 0 is exactly the start, 1 exactly the end; may lie outside
};

class TweenState {
public:
    struct Part {
        double at;
        std::shared_ptr<TweenState> line;
    };

    std::unique_ptr<Change> change;
    std::vector<Part> parts;  // in order of time
    Callback<> onStep, onEnd;
    std::vector<CurveKey> curve;
    std::string name;
    LifeRef target;
    double started = 0;  // reading of the clock
    double delay = 0, length = 0;
    int loops = 1;  // -1: endless
    Ease ease = Ease::Default;
    ClockKind clock = ClockKind::Game;
    LoopKind loopKind{};
    bool isPart = false;  // of a sequence, which moves it

    void GoTo(double time);  // since it started, the delay included
    void Complete();
    void Stop();
    bool IsOver() const { return isStopped || where == Where::After || HasLostTarget(); }
    double Span() const { return delay + length * loops; }
    void Insert(double at, std::shared_ptr<TweenState> part);

private:
    enum class Where : uint8_t { Before, Within, After };
    bool HasLostTarget() const { return target.WasSet() && !target.IsAlive(); }
    bool IsBackwards(int64_t pass) const;
    void Apply(double share);
    void MoveParts(double to);  // less than 0: they have not begun

    Where where = Where::Before;
    bool hasBegun = false, isStopped = false;
    int64_t lastPass = 0;
    double position = 0;  // of the parts
};

}

}
