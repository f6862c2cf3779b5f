#pragma once
#include <atomic>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <thread>

#include "framework/Manager.h"
#include "platform/time/Routine.h"

namespace Sdk {

// Runs tasks strictly in order on one thread, and completes one a frame on the main thread. The thread starts when work
// arrives and ends after five idle minutes.
class AsyncTaskManager : public Framework::Manager<AsyncTaskManager> {
public:
    enum class TaskPriority { Low, Normal, High };
    class Task {
    public:
        virtual ~Task() = default;
        // These two describe the task; they do not change the order.
        virtual TaskPriority Priority() const = 0;
        virtual bool ThreadSafe() const = 0;
        virtual void Execute() = 0;    // on the worker
        virtual void OnFinish() = 0;   // on the main thread, also after an exception
        std::exception_ptr exception;  // what Execute threw
    };

    ~AsyncTaskManager() override;
    void AddTask(std::shared_ptr<Task> item);  // main thread only
    bool IsRunning() const { return !terminate; }
    void OnFrame() override;

private:
    Platform::Routine StartThread();
    void Work();

    std::mutex lock;
    std::deque<std::shared_ptr<Task>> tasks, finished;  // The running task stays at the head of `tasks`.
    double idleTime = 0;
    std::atomic<bool> terminate = true, hasThreadEnded = true;
    std::thread thread;
    Platform::RoutineHandle checkStartRoutine;
};

}
