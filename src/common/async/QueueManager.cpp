/*
 * Reaches the one open manager through a global pointer: OnCreate sets it, OnQuit or OnDestroy
 * clears it, and functions handed in while it is null are dropped. Async functions go on to worker
 * threads, the others wait for OnFrame.
 */
#include "common/async/QueueManager.h"

#include <mutex>
#include <utility>

#include "platform/scene/Node.h"

namespace Framework::Async {

namespace {

// Any thread may hand in a function, also while the manager ends.
std::mutex openManagerLock;
QueueManager* openManager = nullptr;

}

void QueueManager::InitAsyncObject() {
    if (AppHasQuit()) Platform::Node::Create("AsyncManager", &Platform::Node::Root())->Attach<QueueManager>();
}

bool QueueManager::AppHasQuit() {
    std::lock_guard guard(openManagerLock);
    return !openManager;
}

void QueueManager::Enqueue(AsyncType type, AsyncFunction function) {
    // Held through the whole hand-over, so that OnDestroy cannot destroy the queue in the middle
    // of it.
    std::lock_guard guard(openManagerLock);
    if (!openManager) return;
    if (type == AsyncType::SyncQueue)
        openManager->syncQueue.Enqueue(std::move(function));
    else if (type == AsyncType::AsyncQueue)
        openManager->asyncQueue->Enqueue(std::move(function));
}

void QueueManager::OnCreate() {
    // The queue must exist before the pointer is set, since Enqueue uses it unchecked.
    asyncQueue.emplace();
    std::lock_guard guard(openManagerLock);
    openManager = this;
}

void QueueManager::OnFrame() {
    if (asyncQueue) syncQueue.UpdateByMainThread();
}

void QueueManager::OnDestroy() {
    {
        std::lock_guard guard(openManagerLock);
        if (openManager == this) openManager = nullptr;
    }
    // Must stay outside openManagerLock: this waits for the running functions, and one that calls
    // Enqueue or AppHasQuit needs that lock to finish. A second call finds the queue empty and
    // does nothing.
    asyncQueue.reset();
}

}
