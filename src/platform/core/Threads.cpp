/*
 * Hands calls to a small thread pool or back to the main thread, each through its own queue. A
 * call for a worker goes to the pool, where a thread takes it, runs it through Guarded and then
 * counts it as finished. While a Lockstep exists, such calls collect in heldWork instead and run
 * inside WaitForWorkers, on the thread that calls it. Calls for the main thread wait until
 * DrainMainQueue takes them in batches.
 */
#include "platform/core/Threads.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/core/Guard.h"
#include "platform/core/Lockstep.h"

namespace Platform {

namespace {

using Call = std::function<void()>;

// Set during static initialisation, so the thread that runs it counts as the main one.
const std::thread::id mainThread = std::this_thread::get_id();

struct MainQueue {
    std::mutex mutex;
    std::vector<Call> calls;
};
// Never destroyed: a worker may still answer while the program ends.
MainQueue& Main() {
    static auto* queue = new MainQueue;
    return *queue;
}

// The threads start with the first call and end with the program, after the calls that are left.
class Workers {
public:
    Workers() {
        // hardware_concurrency may return 0 when the number is unknown; the clamp then gives 2
        // threads.
        unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u);
        // The threads start in the constructor's body, when open and ending, which are declared
        // after threads, are already initialised.
        for (unsigned i = 0; i < count; ++i) threads.emplace_back([this] { Work(); });
    }
    ~Workers() {
        {
            std::lock_guard lock(mutex);
            ending = true;
        }
        wake.notify_all();
        for (std::thread& thread : threads) thread.join();
    }
    void Add(Call call) {
        {
            std::lock_guard lock(mutex);
            calls.push_back(std::move(call));
            // Counted under the same lock as the push, so no waiter can see the queue filled but
            // open still at 0.
            ++open;
        }
        wake.notify_one();
    }
    void WaitUntilIdle() {
        std::unique_lock lock(mutex);
        idle.wait(lock, [this] { return open == 0; });
    }

private:
    void Work() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return ending || !calls.empty(); });
            // An empty queue here means that ending is set. Calls still queued at the end are
            // therefore run before the threads stop.
            if (calls.empty()) return;
            Call call = std::move(calls.front());
            calls.pop_front();
            lock.unlock();
            Guarded("a call on a worker", call);
            call = nullptr;  // destroys its captures outside the lock
            lock.lock();
            // Lowered only after the call has run and its captures are gone, so WaitUntilIdle
            // covers both.
            if (--open == 0) idle.notify_all();
        }
    }
    std::mutex mutex;
    std::condition_variable wake, idle;
    std::deque<Call> calls;
    std::vector<std::thread> threads;
    size_t open = 0;  // waiting or running
    bool ending = false;
};
Workers& Pool() {
    static Workers pool;
    return pool;
}

// A count and not a flag, so that Lockstep objects may overlap.
std::atomic<int> locksteps = 0;
std::deque<Call> heldWork;  // what the main thread does in the workers' place during a lockstep

}

Lockstep::Lockstep() {
    // Must come before the count goes up: after that, WaitForWorkers looks only at heldWork and no
    // longer at the pool.
    WaitForWorkers();
    ++locksteps;
}
Lockstep::~Lockstep() {
    // Must come before the count goes down, while WaitForWorkers still runs the held calls.
    WaitForWorkers();
    --locksteps;
}
bool Lockstep::IsOn() {
    return locksteps > 0;
}

bool IsMainThread() {
    return std::this_thread::get_id() == mainThread;
}

void RunOnMain(Call call) {
    std::lock_guard lock(Main().mutex);
    Main().calls.push_back(std::move(call));
}

void RunOnWorker(Call call) {
    if (Lockstep::IsOn()) return heldWork.push_back(std::move(call));
    Pool().Add(std::move(call));
}
void WaitForWorkers() {
    if (!Lockstep::IsOn()) return Pool().WaitUntilIdle();
    // Checked anew each time, since a held call may hand over further work, which then runs in
    // this loop too.
    while (!heldWork.empty()) {
        Call call = std::move(heldWork.front());
        heldWork.pop_front();
        Guarded("a call on a worker", call);
    }
}

void DrainMainQueue() {
    std::vector<Call> batch;
    while (true) {
        batch.clear();
        {
            std::lock_guard lock(Main().mutex);
            // Swapping empties the queue in one step, so the calls run without the lock and may
            // use RunOnMain themselves. What they post is found in the next round.
            batch.swap(Main().calls);
        }
        if (batch.empty()) return;
        for (Call& call : batch) Guarded("a call on the main thread", call);
    }
}

}
