/*
 * Passes functions on to QueueManager, which picks the queue by type; they are moved along, not
 * copied. Sleep blocks the thread that calls it, so on the main thread it would hold up the frame.
 */
#include "common/async/Async.h"

#include <chrono>
#include <thread>
#include <utility>

#include "common/async/QueueManager.h"

namespace Framework::Async {

void Enqueue(AsyncType type, AsyncFunction function) {
    QueueManager::Enqueue(type, std::move(function));
}

void RunOnMainThread(AsyncFunction function) {
    Enqueue(AsyncType::SyncQueue, std::move(function));
}

void RunOnAsyncThread(AsyncFunction function) {
    Enqueue(AsyncType::AsyncQueue, std::move(function));
}

void Sleep(int milliseconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

}
