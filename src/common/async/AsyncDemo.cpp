/*
 * Starts two loops on worker threads, each of which sleeps and then queues a function that logs
 * its line, until QueueManager reports that the run is over.
 */
#include "common/async/AsyncDemo.h"

#include "common/async/Async.h"
#include "common/async/QueueManager.h"
#include "platform/core/Log.h"

namespace Framework::Async {

void AsyncDemo::OnStart() {
    auto repeat = [](int milliseconds, AsyncType queue, const char* line) {
        RunOnAsyncThread([=] {
            // Captures the line as a bare pointer, which holds because both calls below pass
            // string literals.
            const AsyncFunction report = [line] { Platform::Log::Error(line); };
            while (!QueueManager::AppHasQuit()) {
                Sleep(milliseconds);
                Enqueue(queue, report);
            }
        });
    };
    repeat(1000, AsyncType::SyncQueue, "Test1 Async -> Sync !!!");
    repeat(1005, AsyncType::AsyncQueue, "Test2 Async -> Sync !!!");
}

}
