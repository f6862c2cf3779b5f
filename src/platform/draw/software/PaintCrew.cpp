/*
 * Shares one job between the calling thread and helper threads that are kept for later jobs. Run
 * offers a number of places; a helper that wakes in time takes one and counts as working until it
 * is done.
 */
#include "platform/draw/software/PaintCrew.h"

#include <condition_variable>
#include <mutex>
#include <thread>

namespace Platform {

namespace {

class PaintCrew {
public:
    void Run(int helpers, const std::function<void()>& share) {
        std::lock_guard turn(onePicture);
        std::unique_lock lock(mutex);
        for (; threads < helpers; ++threads) std::thread([this] { Help(); }).detach();
        job = &share;
        places = helpers;
        lock.unlock();
        for (int i = 0; i < helpers; ++i) wake.notify_one();
        share();
        lock.lock();
        // Withdraws the places nobody took, so that a late helper sleeps on and cannot touch
        // `share` after Run has returned.
        places = 0;
        done.wait(lock, [this] { return working == 0; });
    }

private:
    void Help() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return places > 0; });
            // Both change under one lock, so Run cannot miss a helper that has taken its place but
            // not yet begun.
            --places, ++working;
            lock.unlock();
            (*job)();
            lock.lock();
            if (--working == 0) done.notify_one();
        }
    }

    std::mutex onePicture, mutex;
    std::condition_variable wake, done;
    const std::function<void()>* job = nullptr;
    int threads = 0, places = 0, working = 0;
};

}

void PaintWithHelpers(int helpers, const std::function<void()>& share) {
    if (helpers < 1) return share();
    static auto* crew = new PaintCrew;  // It is never destroyed, since its threads wait in it until the program ends.
    crew->Run(helpers, share);
}

}
