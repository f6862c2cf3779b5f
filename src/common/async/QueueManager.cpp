#include "common/async/QueueManager.h"

#include <atomic>
#include <mutex>
#include <utility>
#include <vector>

#include "platform/core/Guard.h"
#include "platform/core/Threads.h"
#include "platform/scene/Node.h"

namespace Framework::Async {

namespace {

// Workers outlive the manager, so what they touch lies outside it.
std::mutex actionsLock;
std::vector<AsyncFunction> actions;
std::atomic<bool> areQueuesOpen = false;

}

void QueueManager::InitAsyncObject() {
    if (!areQueuesOpen) Platform::Node::Create("AsyncManager", &Platform::Node::Root())->Attach<QueueManager>();
}

bool QueueManager::AppHasQuit() {
    return !areQueuesOpen;
}

void QueueManager::Enqueue(AsyncType type, AsyncFunction function) {
    std::lock_guard guard(actionsLock);
    if (!areQueuesOpen) return;
    if (type == AsyncType::SyncQueue)
        actions.push_back(std::move(function));
    else if (type == AsyncType::AsyncQueue)
        Platform::RunOnWorker([function = std::move(function)] {
            if (areQueuesOpen) function();
        });
}

void QueueManager::OnCreate() {
    areQueuesOpen = true;
}

void QueueManager::OnFrame() {
    std::vector<AsyncFunction> batch;
    {
        std::lock_guard guard(actionsLock);
        batch.swap(actions);
    }
    for (AsyncFunction& function : batch) Platform::Guarded("a queued function", function);
}

void QueueManager::OnDestroy() {
    std::vector<AsyncFunction> dropped;  // Their captures are destroyed outside the lock.
    std::lock_guard guard(actionsLock);
    areQueuesOpen = false;
    dropped.swap(actions);
}

}
