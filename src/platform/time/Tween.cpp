#include "platform/time/Tween.h"

#include <algorithm>
#include <limits>

#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/time/TweenState.h"

namespace Platform {

using Detail::TweenState;

namespace {

std::vector<std::shared_ptr<TweenState>> running;  // in order of creation

double Now(ClockKind clock) {
    return clock == ClockKind::Game ? Clock::GameTime() : Clock::RealTime();
}

template <class Matches>
int KillWhere(bool complete, Matches matches) {
    std::vector<std::shared_ptr<TweenState>> found;
    std::copy_if(running.begin(), running.end(), std::back_inserter(found),
                 [&](const auto& tween) { return !tween->isPart && !tween->IsOver() && matches(*tween); });
    for (const auto& tween : found) {
        if (complete)
            Guarded("a tween", [&] { tween->Complete(); });
        else
            tween->Stop();
    }
    return static_cast<int>(found.size());
}

}

Tween::Tween(const Object* target, float seconds, std::unique_ptr<Detail::Change> change)
    : state(std::make_shared<TweenState>()) {
    state->change = std::move(change);
    state->target = target;
    state->length = std::max(seconds, 0.f);
    state->started = Now(state->clock);
    running.push_back(state);
}

Tween Tween::Delayed(float seconds, Callback<> call) {
    return Tween(nullptr, seconds, nullptr).OnEnd(std::move(call));
}

Tween& Tween::SetEase(Ease ease) {
    if (state) state->ease = ease;
    return *this;
}

Tween& Tween::SetEase(std::vector<CurveKey> curve) {
    if (state) state->curve = std::move(curve);
    return *this;
}

Tween& Tween::SetDelay(float seconds) {
    if (state) state->delay = std::max(seconds, 0.f);
    return *this;
}

Tween& Tween::SetLoops(int count, LoopKind kind) {
    if (!state) return *this;
    state->loops = count < 0 || count == std::numeric_limits<int>::max() ? -1 : std::max(count, 1);
    state->loopKind = kind;
    return *this;
}

Tween& Tween::SetClock(ClockKind clock) {
    if (!state) return *this;
    state->clock = clock;
    state->started = Now(clock);
    return *this;
}

Tween& Tween::SetTarget(const Object* target) {
    if (state) state->target = target;
    return *this;
}

Tween& Tween::SetName(std::string name) {
    if (state) state->name = std::move(name);
    return *this;
}

Tween& Tween::OnStep(Callback<> call) {
    if (state) state->onStep = std::move(call);
    return *this;
}

Tween& Tween::OnEnd(Callback<> call) {
    if (state) state->onEnd = std::move(call);
    return *this;
}

bool Tween::IsRunning() const {
    return state && !state->IsOver();
}

void Tween::Kill(bool complete) {
    if (!state) return;
    auto keep = state;  // a call may drop this handle
    if (complete)
        Guarded("a tween", [&] { keep->Complete(); });
    else
        keep->Stop();
}

int Tween::KillOf(const Object* target, bool complete) {
    return target ? KillWhere(complete, [&](const TweenState& tween) { return tween.target.Target() == target; }) : 0;
}

int Tween::KillNamed(const std::string& name, bool complete) {
    return KillWhere(complete, [&](const TweenState& tween) { return tween.name == name; });
}

void Tween::KillAll(bool complete) {
    Detail::CallsAfterwards calls;
    KillWhere(complete, [](const TweenState&) { return true; });
}

void StepTweens() {
    // Tweens that calls begin have their first step in the next frame.
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        auto tween = running[i];
        if (tween->isPart) continue;
        bool failed = true;
        Guarded("a tween", [&] {
            tween->GoTo(Now(tween->clock) - tween->started);
            failed = false;
        });
        if (failed) tween->Stop();
    }
    auto isOver = [](const auto& tween) { return tween->isPart || tween->IsOver(); };
    std::vector<std::shared_ptr<TweenState>> over;  // What their calls held may begin others when it goes.
    std::ranges::copy_if(running, std::back_inserter(over), isOver);
    std::erase_if(running, isOver);
}

// Sequences.

Sequence::Sequence() : Tween(nullptr, 0, nullptr) {
    state->ease = Ease::Linear;
}

Sequence& Sequence::Add(double at, const Tween& tween) {
    if (!tween.State()) return *this;
    tween.State()->isPart = true;
    lastAt = at;
    state->Insert(at, tween.State());
    return *this;
}

Sequence& Sequence::Append(Tween tween) {
    return Add(state->length, tween);
}
Sequence& Sequence::Join(Tween tween) {
    return Add(lastAt, tween);
}
Sequence& Sequence::Insert(float at, Tween tween) {
    return Add(std::max(at, 0.f), tween);
}
Sequence& Sequence::Call(Callback<> call) {
    return Append(Delayed(0, std::move(call)));
}
Sequence& Sequence::InsertCall(float at, Callback<> call) {
    return Insert(at, Delayed(0, std::move(call)));
}
Sequence& Sequence::Interval(float seconds) {
    lastAt = state->length;
    state->length += std::max(seconds, 0.f);
    return *this;
}

}
