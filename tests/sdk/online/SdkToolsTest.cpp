#include <algorithm>
#include <atomic>
#include <stdexcept>
#include <thread>

#include "common/async/AsyncDemo.h"
#include "common/async/QueueManager.h"
#include "sdk/ServerTest.h"

using namespace Platform;
using namespace Sdk;

namespace {

using SdkToolsTest = ServerTest;

TEST_F(SdkToolsTest, QueuedFunctionsRunAFrameLaterAndFailAlone) {
    using namespace Framework::Async;
    std::string order;
    RunOnMainThread([&] { order += "dropped"; });
    QueueManager::InitAsyncObject();
    ExpectError("a queued function");
    RunOnMainThread([] { throw std::runtime_error("broken"); });
    RunOnMainThread([&] {
        order += "a";
        RunOnMainThread([&] { order += "b"; });
    });
    Frame();
    EXPECT_EQ(order, "a");
    std::atomic<bool> hasRun = false;
    RunOnAsyncThread([&] {
        RunOnMainThread([&] { order += "c"; });
        hasRun = true;
    });
    while (!hasRun) std::this_thread::yield();
    Frame();
    EXPECT_EQ(order, "abc");
}

TEST_F(SdkToolsTest, TheFifthFunctionWaitsForAFreeThread) {
    std::atomic<int> started = 0, ended = 0, mayEnd = 0;
    Framework::Async::AsyncQueue queue;
    for (int number = 1; number <= 5; ++number)
        queue.Enqueue([&, number] {
            ++started;
            EXPECT_TRUE(number < 5 || ended > 0);
            while (mayEnd < number) std::this_thread::yield();
            ++ended;
        });
    while (started < 4) std::this_thread::yield();
    mayEnd = 1;
    while (started < 5) std::this_thread::yield();
    mayEnd = 5;
}

using AsyncDemoLong = ServerTest;

TEST_F(AsyncDemoLong, BothQueuesReportAndTheDemoEndsWithTheRun) {
    Framework::Async::QueueManager::InitAsyncObject();
    for (const char* line : {"Test1 Async", "Test2 Async"}) ExpectError(line);
    Node::Create("Demo", &root)->Attach<Framework::Async::AsyncDemo>();
    auto hasLogged = [](std::string_view start) {
        return std::ranges::any_of(Log::Entries(), [&](const auto& entry) { return entry.text.starts_with(start); });
    };
    while (!hasLogged("Test1") || !hasLogged("Test2")) Frame();
    Node::Root().Find("AsyncManager")->DestroyNow();
}

}
