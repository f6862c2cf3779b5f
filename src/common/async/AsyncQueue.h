#pragma once
#include <condition_variable>
#include <cstddef>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "common/async/Async.h"

namespace Framework::Async {

// Runs up to four functions at once and parks the others in order. It starts threads of its own as it needs them,
// because a function may sleep or never end, and saving must not wait behind it in the platform's pool.
class AsyncQueue {
public:
    static constexpr size_t ThreadsMaxNum = 4;

    ~AsyncQueue();  // drops the parked functions and waits for the running ones
    void Enqueue(AsyncFunction function);

private:
    void AsyncExecute();

    std::mutex lock;
    std::condition_variable wake;
    std::deque<AsyncFunction> parked;
    std::vector<std::thread> threads;
    size_t runningCount = 0;
    bool appHasQuit = false;
};

}
