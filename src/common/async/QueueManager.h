#pragma once
#include <optional>

#include "common/async/Async.h"
#include "common/async/AsyncQueue.h"
#include "common/async/SyncQueue.h"
#include "platform/scene/Component.h"

namespace Framework::Async {

// Keeps the queues of Async open from start-up until the program quits, and runs the main thread's batch in each frame.
// A function that throws is logged and ends alone.
class QueueManager : public Platform::Component {
public:
    static void InitAsyncObject();
    static void Enqueue(AsyncType type, AsyncFunction function);
    static bool AppHasQuit();  // also true before start-up

    void OnCreate() override;
    void OnFrame() override;
    void OnQuit() override { OnDestroy(); }
    void OnDestroy() override;

private:
    SyncQueue syncQueue;
    std::optional<AsyncQueue> asyncQueue;
};

}
