#include "spare/timers/AsyncTaskManager.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>

#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"

namespace Sdk {

AsyncTaskManager::~AsyncTaskManager() {
    terminate = true;
    if (thread.joinable()) thread.join();
}

void AsyncTaskManager::AddTask(std::shared_ptr<Task> item) {
    if (!item) return;
    {
        std::lock_guard guard(lock);
        tasks.push_back(std::move(item));
    }
    if (terminate && !checkStartRoutine.IsRunning()) checkStartRoutine = Platform::Start(this, StartThread());
}

Platform::Routine AsyncTaskManager::StartThread() {
    do co_await Platform::NextFrame();
    while (!hasThreadEnded);
    if (thread.joinable()) thread.join();
    terminate = hasThreadEnded = false;
    thread = std::thread(&AsyncTaskManager::Work, this);
    Platform::Log::Info("StartThread");
}

void AsyncTaskManager::Work() {
    using namespace std::chrono;
    constexpr int aboveNormal = -1;
    setpriority(PRIO_PROCESS, static_cast<id_t>(gettid()), aboveNormal);  // A desktop may refuse, which does no harm.
    while (!terminate) {
        auto began = steady_clock::now();
        std::unique_lock guard(lock);
        if (Task* task = tasks.empty() ? nullptr : tasks.front().get()) {
            guard.unlock();
            try {
                task->Execute();
            } catch (...) {
                task->exception = std::current_exception();
            }
            guard.lock();
            finished.push_back(std::move(tasks.front()));
            tasks.pop_front();
        }
        guard.unlock();
        std::this_thread::sleep_for(std::max<nanoseconds>(16ms - (steady_clock::now() - began), 1ms));
    }
    hasThreadEnded = true;
}

void AsyncTaskManager::OnFrame() {
    constexpr double longestIdleTime = 300;
    std::unique_lock guard(lock);
    if (!terminate) {
        idleTime = tasks.empty() && finished.empty() ? idleTime + Platform::Clock::FrameTime() : 0;
        if (idleTime >= longestIdleTime) {
            terminate = true;
            Platform::Log::Info("StopThread");
        }
    }
    if (finished.empty()) return;
    std::shared_ptr<Task> task = std::move(finished.front());
    finished.pop_front();
    guard.unlock();
    Platform::Guarded("the completion of a task", [&] { task->OnFinish(); });
}

}
