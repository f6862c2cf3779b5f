#pragma once
// A task is a future result. The producer keeps a TaskSource and consumers await its Task:
//
//   TaskSource<bool> answer;
//   ask([answer](bool yes) { answer.Complete(yes); });
//   ...
//   bool yes = co_await answer.GetTask();      // in a routine or in another task function
//
// A function that returns a Task is a coroutine. It starts at once, outlives views, and need not be awaited:
//
//   Task<int> Board::CountStars() {
//       co_await Seconds(0.5);
//       co_return 3;
//   }
//
// Completing a task resumes its waiters inside the completing call. Awaiting a cancelled task returns T{}. Awaiting a
// task that threw rethrows the exception; an exception that nobody awaited is logged.
#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "platform/time/Waiter.h"

namespace Platform {

template <class T = void>
class Task;

namespace Detail {

class TaskState {
public:
    enum class End : uint8_t { Open, Done, Failed, Cancelled };
    ~TaskState();
    End GetEnd() const { return end; }
    void Close(End how, std::exception_ptr error = nullptr);  // only the first one counts
    void Wait(Waiter waiter) { waiters.push_back(std::move(waiter)); }
    void Take();  // throws the error, if that is how it ended

private:
    std::vector<Waiter> waiters;
    std::exception_ptr failure;
    End end = End::Open;
    bool isHeard = false;
};

template <class T>
struct TaskResult : TaskState {
    std::optional<T> value;
};
template <>
struct TaskResult<void> : TaskState {};

// The promise of a task coroutine. The task completes after the coroutine's locals are destroyed.
template <class T>
struct TaskPromiseBase {
    static constexpr RoutineState* routine = nullptr;  // a task is not part of any routine
    std::shared_ptr<TaskResult<T>> result = std::make_shared<TaskResult<T>>();
    std::exception_ptr failure;

    struct Last {
        bool await_ready() const noexcept { return false; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> function) noexcept {
            auto result = std::move(function.promise().result);
            auto failure = std::move(function.promise().failure);
            function.destroy();
            result->Close(failure ? TaskState::End::Failed : TaskState::End::Done, failure);
        }
        void await_resume() const noexcept {}
    };
    std::suspend_never initial_suspend() noexcept { return {}; }
    Last final_suspend() noexcept { return {}; }
    void unhandled_exception() { failure = std::current_exception(); }
};
template <class T>
struct TaskPromise : TaskPromiseBase<T> {
    Task<T> get_return_object() { return Task<T>(this->result); }
    template <std::convertible_to<T> Value>
    void return_value(Value&& value) {
        this->result->value.emplace(std::forward<Value>(value));
    }
};
template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
    Task<void> get_return_object();
    void return_void() {}
};

}

template <class T>
class Task {
public:
    using promise_type = Detail::TaskPromise<T>;

    Task() = default;  // nothing to wait for
    explicit Task(std::shared_ptr<Detail::TaskResult<T>> state) : state(std::move(state)) {}
    // Any task converts to a Task<void>.
    template <class Other>
    requires(std::is_void_v<T> && !std::is_void_v<Other>) Task(const Task<Other>& other) : state(other.state) {}

    bool IsDone() const { return !state || state->GetEnd() != Detail::TaskState::End::Open; }
    bool IsCancelled() const { return state && state->GetEnd() == Detail::TaskState::End::Cancelled; }

    bool await_ready() const noexcept { return IsDone(); }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> waiting) const {
        state->Wait(Detail::Waiter(waiting, waiting.promise().routine));
    }
    T await_resume() const {
        if (state) state->Take();
        if constexpr (!std::is_void_v<T>) return state && state->value ? *state->value : T{};
    }

private:
    template <class Other>
    friend class Task;
    // A Task<void> only tracks how it ended.
    std::shared_ptr<std::conditional_t<std::is_void_v<T>, Detail::TaskState, Detail::TaskResult<T>>> state;
};

inline Task<void> Detail::TaskPromise<void>::get_return_object() {
    return Task<void>(result);
}

// The producer's side of a task. Copies share the task; it is cancelled if the last copy is destroyed without a result.
template <class T = void>
class TaskSource {
public:
    TaskSource() : end(std::make_shared<Sender>()) {}
    Task<T> GetTask() const { return Task<T>(end->result); }
    bool IsDone() const { return GetTask().IsDone(); }

    // Returns false if the task has already ended.
    template <class... Value>
    requires(sizeof...(Value) == (std::is_void_v<T> ? 0 : 1)) bool Complete(Value&&... value) const {
        if (IsDone()) return false;
        auto keep = end;  // a waiter may drop the last copy
        if constexpr (!std::is_void_v<T>) keep->result->value.emplace(std::forward<Value>(value)...);
        keep->result->Close(Detail::TaskState::End::Done);
        return true;
    }
    void Cancel() const {
        auto keep = end;
        keep->result->Close(Detail::TaskState::End::Cancelled);
    }

private:
    struct Sender {
        std::shared_ptr<Detail::TaskResult<T>> result = std::make_shared<Detail::TaskResult<T>>();
        ~Sender() { result->Close(Detail::TaskState::End::Cancelled); }
    };
    std::shared_ptr<Sender> end;
};

// Completes when all tasks have ended, then rethrows the first failure, if any.
Task<> AllOf(std::vector<Task<>> tasks);

}
