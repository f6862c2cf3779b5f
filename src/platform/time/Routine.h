#pragma once
// A routine is a step-wise function that waits between its steps:
//
//   Routine Board::ShowHint() {
//       hint->SetActive(true);
//       co_await Seconds(5);
//       if (hint) hint->SetActive(false);
//   }
//   Start(this, ShowHint());        // the first step runs inside this call
//
// It ends with its owner, when the owner's node is no longer active, by its handle or by StopAll(owner). What it holds
// in locals (an input lock) goes with it. Without an owner it belongs to the shared runner and outlives every view.
// 0 seconds or less still waits for a later frame. With this compiler: parameters by value, no capturing lambda as a
// routine, no braced or conditional temporaries inside a co_await expression.
#include <coroutine>
#include <functional>
#include <memory>

#include "platform/core/Object.h"

namespace Platform {

class Component;
template <class T>
class Task;

namespace Detail {
struct RoutineState;   // what the runner knows of one routine
struct RoutineWait {   // what a routine waits for
    enum class Kind : uint8_t { NextFrame, FixedStep, EndOfFrame, GameSeconds, RealSeconds, Condition, Routine, Task };
    Kind kind = Kind::NextFrame;
    double seconds = 0;
    std::function<bool()> condition;
    std::shared_ptr<RoutineState> routine;
};
void BeginWait(std::coroutine_handle<> waiting, RoutineState* state, RoutineWait wait);
}

class Routine {
public:
    struct promise_type {
        Detail::RoutineState* state = nullptr;
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();  // logged; the routine ends, the frame goes on
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : handle(handle) {}
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }
    Handle Release() { return std::exchange(handle, nullptr); }
    explicit operator bool() const { return handle != nullptr; }

private:
    Handle handle;
};

// A running routine. Stopping an empty or finished one is harmless.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<Detail::RoutineState> state) : state(std::move(state)) {}
    bool IsRunning() const;
    void Stop();
    const std::shared_ptr<Detail::RoutineState>& State() const { return state; }

private:
    std::shared_ptr<Detail::RoutineState> state;
};

RoutineHandle Start(Component* owner, Routine routine);
RoutineHandle StartShared(Routine routine);
void StopAll(Component* owner);  // routines only, never delayed or repeating calls
void StopAllShared();

// What a routine can wait for.
struct Wait {
    Detail::RoutineWait wait;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Handle waiting) { Detail::BeginWait(waiting, waiting.promise().state, std::move(wait)); }
    void await_resume() const noexcept {}
};
Wait NextFrame();
Wait FixedStep();
Wait EndOfFrame();
Wait Seconds(double gameSeconds);
Wait RealSeconds(double seconds);
Wait Until(std::function<bool()> condition);  // asked once a frame, first in the next one
Wait Finished(RoutineHandle routine);         // a stopped routine releases those who wait for it too

}
