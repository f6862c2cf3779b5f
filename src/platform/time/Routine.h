#pragma once
// A routine is a coroutine that the frame loop resumes:
//
//   Routine Board::ShowHint() {
//       hint->SetActive(true);
//       co_await Seconds(5);
//       if (hint) hint->SetActive(false);
//   }
//   Start(this, ShowHint());        // the first step runs inside this call
//
// A routine stops when its owner is destroyed, when the owner's node is hidden, through its handle, or by
// StopAll(owner). Its locals, such as an input lock, are destroyed with it. A routine started on a hidden node stops if
// the node is still hidden when it should resume. Routines from StartShared outlive every view. Waiting 0 seconds or
// less still yields until a later frame.
// To avoid bugs in g++ 12, pass parameters by value, never use a capturing lambda as a routine, and keep braced or
// conditional temporaries out of co_await expressions.
#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

namespace Platform {

class Component;
class Node;
class Routine;

namespace Detail {
struct RoutineState;  // what the runner knows of one routine
struct RoutineWait {  // what a routine waits for
    enum class Kind : uint8_t { Frame, FixedStep, EndOfFrame, GameTime, RealTime, Condition, Routine };
    Kind kind = Kind::Frame;
    double until = 0;
    std::function<bool()> condition;
    std::shared_ptr<RoutineState> routine;
};
// `routine` is null when the waiting coroutine is a task.
void BeginWait(std::coroutine_handle<> waiting, RoutineState* routine, RoutineWait wait);
void BeginInner(std::coroutine_handle<> waiting, RoutineState* routine, Routine inner);
}

class Routine {
public:
    struct promise_type {
        Detail::RoutineState* routine = nullptr;
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();  // logged; the routine ends, the frame goes on
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : handle(handle) {}
    Routine(Routine&& other) noexcept : handle(other.Release()) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }
    Handle Release() { return std::exchange(handle, nullptr); }
    explicit operator bool() const { return handle != nullptr; }

    // `co_await Inner()` runs another routine nested in this one; stopping the outer routine stops both.
    bool await_ready() const noexcept { return !handle; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> waiting) {
        Detail::BeginInner(waiting, waiting.promise().routine, std::move(*this));
    }
    void await_resume() const noexcept {}

private:
    Handle handle;
};

// A running routine. Stopping an empty or finished one is harmless; one that stops itself finishes its current step.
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
void StopAll(const Component* owner);  // routines only, never delayed or repeating calls
void StopAllShared();

// What routines and task functions can wait for.
struct Wait {
    Detail::RoutineWait wait;
    bool await_ready() const noexcept { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> waiting) {
        Detail::BeginWait(waiting, waiting.promise().routine, std::move(wait));
    }
    void await_resume() const noexcept {}
};
Wait NextFrame();
Wait FixedStep();
Wait EndOfFrame();
Wait Seconds(double gameSeconds);
Wait RealSeconds(double seconds);
Wait Until(std::function<bool()> condition);  // polled once a frame, starting with the next
Wait Finished(RoutineHandle routine);         // also resumes if that routine is stopped

// For the frame loop and the tree.
void StepFixedRoutines();  // once for each fixed step
void StepRoutines();       // once a frame: those whose wait is over
void StepEndOfFrame();
void StopRoutinesBelow(const Node& hiding);  // it is still active

}
