#pragma once
// A function that waits, as seen by what it waits for: a step of a routine, or a function that delivers a task.
#include <coroutine>
#include <memory>

namespace Platform::Detail {

struct RoutineState;

class Waiter {
public:
    Waiter(std::coroutine_handle<> function, RoutineState* routine);
    bool HasEnded() const;  // its routine was stopped
    void Resume() const;    // does nothing when it ended

private:
    std::coroutine_handle<> function;
    std::shared_ptr<RoutineState> routine;  // none for task functions
};

}
