#pragma once
// A suspended coroutine, either a routine or a task, as held by the thing it awaits.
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
    std::shared_ptr<RoutineState> routine;  // null for tasks
};

}
