#pragma once
#include <mutex>
#include <utility>
#include <vector>

#include "common/async/Async.h"
#include "platform/core/Guard.h"

namespace Framework::Async {

// Collects functions from any thread and runs them in order on the main thread. What they add waits for the next frame.
class SyncQueue {
public:
    void Enqueue(AsyncFunction function) {
        std::lock_guard guard(lock);
        actions.push_back(std::move(function));
    }
    void UpdateByMainThread() {
        std::unique_lock guard(lock);
        std::vector<AsyncFunction> batch = std::exchange(actions, {});
        guard.unlock();
        for (AsyncFunction& function : batch) Platform::Guarded("a queued function", function);
    }

private:
    std::mutex lock;
    std::vector<AsyncFunction> actions;
};

}
