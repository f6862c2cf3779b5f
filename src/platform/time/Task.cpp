#include "platform/time/Task.h"

#include "platform/core/Guard.h"

namespace Platform {

Detail::TaskState::~TaskState() {
    if (failure && !isHeard) Guarded("a task", [this] { std::rethrow_exception(failure); });
}

void Detail::TaskState::Close(End how, std::exception_ptr error) {
    if (end != End::Open) return;
    end = how;
    failure = std::move(error);
    auto walked = std::move(waiters);
    for (const Waiter& waiter : walked) waiter.Resume();
}

void Detail::TaskState::Take() {
    isHeard = true;
    if (failure) std::rethrow_exception(failure);
}

Task<> AllOf(std::vector<Task<>> tasks) {
    std::exception_ptr failure;
    for (const Task<>& task : tasks) {
        try {
            co_await task;
        } catch (...) {
            if (!failure) failure = std::current_exception();
        }
    }
    if (failure) std::rethrow_exception(failure);
}

}
