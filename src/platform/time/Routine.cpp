#include "platform/time/Routine.h"

#include <algorithm>
#include <vector>

#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/time/Waiter.h"

namespace Platform {

namespace Detail {

// The runner's record of one routine. It owns the coroutine frame and is the only one to destroy it.
struct RoutineState : std::enable_shared_from_this<RoutineState> {
    Routine::Handle handle;  // null once it has ended
    Ref<Component> owner;
    std::shared_ptr<RoutineState> inner;  // the part it waits for, when that is not a routine of its own
    bool isShared = false;
    bool isInStep = false;
    bool isStopped = false;  // in its last step, or ended

    bool MayStep() const { return !isStopped && (isShared || (owner && owner->GetNode().IsActive())); }
};

}

using Detail::RoutineState;
using Detail::RoutineWait;
using Detail::Waiter;

namespace {

using StatePtr = std::shared_ptr<RoutineState>;

std::vector<StatePtr> routines;  // all that run, in order of starting

void Stop(RoutineState& routine);

void End(RoutineState& routine) {
    auto place = std::find_if(routines.begin(), routines.end(), [&](const StatePtr& r) { return r.get() == &routine; });
    StatePtr keep = std::move(*place);
    routines.erase(place);
    std::exchange(routine.handle, nullptr).destroy();  // destroys the routine's locals, which may run any code
    if (auto inner = std::move(routine.inner)) Stop(*inner);
}

void Stop(RoutineState& routine) {
    if (std::exchange(routine.isStopped, true) || routine.isInStep) return;
    End(routine);
}

void Step(RoutineState& routine) {
    routine.isInStep = true;
    routine.handle.resume();
    routine.isInStep = false;
    if (routine.handle.done()) routine.isStopped = true;
    if (routine.isStopped) End(routine);
}

template <class Belongs>
void StopWhere(Belongs belongs) {
    std::vector<StatePtr> found;
    std::copy_if(routines.begin(), routines.end(), std::back_inserter(found), belongs);
    for (const StatePtr& routine : found) Stop(*routine);
}

RoutineHandle Begin(Routine routine, Ref<Component> owner, bool isShared) {
    if (!routine) return {};
    auto state = std::make_shared<RoutineState>();
    state->handle = routine.Release();
    state->handle.promise().routine = state.get();
    state->owner = std::move(owner);
    state->isShared = isShared;
    routines.push_back(state);
    Step(*state);
    return RoutineHandle(state);
}

struct Sleeper {
    Waiter waiter;
    RoutineWait wait;
    int64_t since;  // frame
};

// The waiters of each step, in order of arrival. A wait that begins during a step goes into the next step's list.
struct Sleepers {
    std::vector<Sleeper> waiting, walked;

    template <class IsOver>
    void WakeWhere(IsOver isOver) {
        if (waiting.empty()) return;
        walked.swap(waiting);
        for (Sleeper& sleeper : walked) {
            if (sleeper.waiter.HasEnded()) continue;
            if (isOver(sleeper))
                sleeper.waiter.Resume();
            else
                waiting.push_back(std::move(sleeper));
        }
        walked.clear();
    }
};
Sleepers forFrame, forFixedStep, forEndOfFrame;

bool IsOver(const Sleeper& sleeper) {
    constexpr double tolerance = 1e-6;  // absorbs the rounding error of summed frame times
    const RoutineWait& wait = sleeper.wait;
    if (sleeper.since == Clock::FrameNumber()) return false;
    switch (wait.kind) {
        case RoutineWait::Kind::GameTime: return Clock::GameTime() + tolerance >= wait.until;
        case RoutineWait::Kind::RealTime: return Clock::RealTime() + tolerance >= wait.until;
        case RoutineWait::Kind::Routine: return !wait.routine || wait.routine->isStopped;
        case RoutineWait::Kind::Condition: {
            bool over = true;  // also if the condition throws
            Guarded("the condition of a wait", [&] { over = wait.condition(); });
            return over;
        }
        default: return true;
    }
}

}

void Detail::BeginWait(std::coroutine_handle<> waiting, RoutineState* routine, RoutineWait wait) {
    if (routine && routine->isStopped) return;
    Sleepers& list = wait.kind == RoutineWait::Kind::FixedStep    ? forFixedStep
                     : wait.kind == RoutineWait::Kind::EndOfFrame ? forEndOfFrame
                                                                  : forFrame;
    list.waiting.push_back({Waiter(waiting, routine), std::move(wait), Clock::FrameNumber()});
}

void Detail::BeginInner(std::coroutine_handle<> waiting, RoutineState* routine, Routine inner) {
    RoutineHandle part =
        routine ? Begin(std::move(inner), routine->owner, routine->isShared) : StartShared(std::move(inner));
    if (routine) routine->inner = part.State();
    BeginWait(waiting, routine, Finished(part).wait);
}

Waiter::Waiter(std::coroutine_handle<> function, RoutineState* routine)
    : function(function), routine(routine ? routine->shared_from_this() : nullptr) {}

bool Waiter::HasEnded() const {
    return routine && routine->isStopped;
}

void Waiter::Resume() const {
    if (!routine) return function.resume();
    if (routine->MayStep())
        Step(*routine);
    else
        Stop(*routine);
}

void Routine::promise_type::unhandled_exception() {
    LogFailure("a routine");
}

bool RoutineHandle::IsRunning() const {
    return state && !state->isStopped;
}

void RoutineHandle::Stop() {
    if (state) Platform::Stop(*state);
}

RoutineHandle Start(Component* owner, Routine routine) {
    if (owner) return Begin(std::move(routine), owner, false);
    Log::Warning("a routine without an owner was not started");
    return {};
}

RoutineHandle StartShared(Routine routine) {
    return Begin(std::move(routine), nullptr, true);
}

void StopAll(const Component* owner) {
    StopWhere([owner](const StatePtr& routine) { return !routine->isShared && routine->owner == owner; });
}

void StopRoutinesBelow(const Node& hiding) {
    StopWhere([&](const StatePtr& routine) {
        return routine->owner && routine->owner->GetNode().IsActive() &&
               routine->owner->GetNode().IsDescendantOf(&hiding);
    });
}

void StopAllShared() {
    StopWhere([](const StatePtr& routine) { return routine->isShared; });
}

Wait NextFrame() {
    return {};
}
Wait FixedStep() {
    return {{.kind = RoutineWait::Kind::FixedStep}};
}
Wait EndOfFrame() {
    return {{.kind = RoutineWait::Kind::EndOfFrame}};
}
Wait Seconds(double seconds) {
    return {{.kind = RoutineWait::Kind::GameTime, .until = Clock::GameTime() + seconds}};
}
Wait RealSeconds(double seconds) {
    return {{.kind = RoutineWait::Kind::RealTime, .until = Clock::RealTime() + seconds}};
}
Wait Until(std::function<bool()> condition) {
    return {{.kind = RoutineWait::Kind::Condition, .condition = std::move(condition)}};
}
Wait Finished(RoutineHandle routine) {
    return {{.kind = RoutineWait::Kind::Routine, .routine = routine.State()}};
}

void StepFixedRoutines() {
    forFixedStep.WakeWhere([](const Sleeper&) { return true; });
}
void StepRoutines() {
    forFrame.WakeWhere(IsOver);
}
void StepEndOfFrame() {
    forEndOfFrame.WakeWhere([](const Sleeper&) { return true; });
}

}
