/*
 * Checks that jobs for the main thread wait for DrainMainQueue and that workers answer through
 * that queue.
 */
#include "platform/core/Threads.h"

#include <gtest/gtest.h>

#include <atomic>
#include <stdexcept>
#include <string>

#include "ExpectError.h"
#include "platform/core/Log.h"

using namespace Platform;

TEST(Threads, MainQueueRunsInOrderWithWhatIsAddedMeanwhile) {
    ExpectError("failed: lost");
    Log::SetEcho(Log::Level::Silent);
    std::string order;
    RunOnMain([&] {
        order += 'a';
        // Queued during the drain, so it goes behind b and c, yet the same drain still runs it.
        RunOnMain([&] { order += 'd'; });
    });
    RunOnMain([] { throw std::runtime_error("lost"); });
    RunOnMain([&] { order += 'b'; });
    RunOnMain([&] { order += 'c'; });
    EXPECT_EQ(order, "");
    DrainMainQueue();
    Log::SetEcho(Log::Level::Warning);
    EXPECT_EQ(order, "abcd");
}

TEST(Threads, WorkersAnswerOnTheMainThread) {
    std::atomic<int> offMain = 0;
    int answers = 0;
    for (int i = 0; i < 200; ++i)
        RunOnWorker([&] {
            if (!IsMainThread()) ++offMain;
            RunOnMain([&] { answers += IsMainThread(); });
        });
    // The order matters: only when the workers are done are all answers in the queue to be
    // drained.
    WaitForWorkers();
    DrainMainQueue();
    EXPECT_EQ(offMain, 200);
    EXPECT_EQ(answers, 200);
}
