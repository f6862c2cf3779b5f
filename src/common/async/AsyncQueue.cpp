/*
 * Callers park functions under the lock; worker threads take them from the front, run them
 * unlocked and come back for more. Threads are started on demand and end only when the destructor
 * sets appHasQuit.
 */
#include "common/async/AsyncQueue.h"

#include <algorithm>
#include <utility>

#include "platform/core/Guard.h"

namespace Framework::Async {

AsyncQueue::~AsyncQueue() {
    {
        std::lock_guard guard(lock);
        appHasQuit = true;
    }
    // The lock is free again by now, since a worker needs it to wake, see the flag and return.
    wake.notify_all();
    for (std::thread& thread : threads) thread.join();
}

void AsyncQueue::Enqueue(AsyncFunction function) {
    std::lock_guard guard(lock);
    parked.push_back(std::move(function));
    // Counts running and parked functions together, so that an idle thread is reused: with one
    // thread, none running and one parked, 1 < 1 fails and no thread starts.
    if (threads.size() < std::min(runningCount + parked.size(), ThreadsMaxNum))
        threads.emplace_back(&AsyncQueue::AsyncExecute, this);
    wake.notify_one();
}

void AsyncQueue::AsyncExecute() {
    std::unique_lock guard(lock);
    while (true) {
        wake.wait(guard, [this] { return appHasQuit || !parked.empty(); });
        if (appHasQuit) return;
        AsyncFunction function = std::move(parked.front());
        parked.pop_front();
        ++runningCount;
        guard.unlock();
        Platform::Guarded("a queued function", function);
        function = nullptr;  // destroys its captures outside the lock
        guard.lock();
        --runningCount;
    }
}

}
