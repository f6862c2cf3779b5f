/*
 * Steps timers, waits, frame hooks, background tasks and delayed actions through frames of chosen
 * length and compares what their callbacks leave behind. The callbacks append to local strings,
 * counters or lists, so the checks cover the number of calls and often their order. Time is moved
 * by calling Frame, or a timer's own Update, rather than by sleeping.
 */
#include <stdexcept>
#include <thread>

#include "platform/SceneTest.h"
#include "spare/timers/AsyncTaskManager.h"
#include "spare/timers/DelayAction.h"
#include "spare/timers/SimpleUpdater.h"
#include "spare/timers/StepTimer.h"
#include "spare/timers/TickManager.h"
#include "spare/timers/TransformHolder.h"
#include "spare/timers/UpdateScheduler.h"
#include "spare/timers/Waits.h"

using namespace Game;

namespace {

using SpareTimersTest = SceneTest;

TEST_F(SpareTimersTest, TimersAndWaitsEndOnce) {
    std::string heard;
    AdvancedTimer timer(3, 1);
    timer.onCycle = Unowned([&](AdvancedTimer&) { heard += 'c'; });
    timer.onEnd = Unowned([&](AdvancedTimer&) { heard += 'e'; });
    // Four steps of 1 give three cycle calls, one end call and one true result, so a single Update
    // reports the end.
    for (int i = 0; i < 4; ++i)
        if (timer.Update(1)) heard += '!';
    EXPECT_EQ(heard, "ccce!");

    EXPECT_TRUE(XUtility::WaitSeconds(0).IsDone());
    Task<> task = XUtility::AddCallBack(XUtility::WaitSeconds(1), Unowned([&] { heard = "late"; }));
    Frame(0.9);
    // 0.9 s falls short of the 1 s wait; the next 0.2 s make it 1.1 s, and the callback then
    // replaces the text collected above.
    EXPECT_FALSE(task.IsDone());
    Frame(0.2);
    EXPECT_EQ(heard, "late");
}

TEST_F(SpareTimersTest, PlainObjectsGetFramesUntilTheyStop) {
    struct Row : TransformHolder {
        using TransformHolder::TransformHolder;
        void Update() override { heard += 'u'; }
        void OnDestroy() override { heard += 'd'; }
        std::string heard;
    } row(*Node::Create("row", &root));
    // Updates are enabled twice, yet the row must hear one 'u' per frame, not two. The second
    // frame adds nothing because updates are off by then.
    row.EnableUpdate(), row.EnableUpdate(), row.EnableDestroy();
    SimpleUpdater updater;
    // Stopping itself in its first call freezes the updater's accumulated time at 0.5, although
    // 1.5 s pass in all.
    updater.BindingUpdateAction(Unowned([](SimpleUpdater& self) { self.StopUpdater(); }));
    Frame(0.5);
    row.DisableUpdate();
    Frame(0.5);
    row.Destroy();
    Frame(0.5);
    EXPECT_EQ(row.heard, "ud");
    EXPECT_EQ(updater.GetAccumulateTime(), 0.5f);
}

TEST_F(SpareTimersTest, SecondsArePaidOutOneAFrame) {
    int ticks = 0, seconds = 0;
    TickManager::Instance().AddTick(Unowned([&](float) { ++ticks; }));
    TickManager::Instance().AddSecond(Unowned([&](float) { ++seconds; }));
    // The first two frames make 1.1 s and pay one second. The 3.5 s frame then leaves three whole
    // seconds owing, and the short frames give them time to be paid singly.
    for (double length : {0.4, 0.7, 3.5, 0.01, 0.01, 0.01}) Frame(length);
    EXPECT_EQ(ticks, 6);
    EXPECT_EQ(seconds, 4);  // 1.1 s, then 3 of the 3.5
}

TEST_F(SpareTimersTest, IntervalsDoNotCatchUp) {
    int frames = 0, seconds = 0;
    // Kept in a variable because UnhookUpdate needs the same callback that was hooked.
    Callback<> perFrame = Unowned([&] { ++frames; });
    UpdateScheduler::Instance().HookUpdate(perFrame);
    UpdateScheduler::Instance().HookSecondUpdate(Unowned([&] { ++seconds; }));
    // 4.2 s pass but three calls are expected: the 3.0 s frame counts once, and 0.5 + 0.6 together
    // fill another interval.
    for (double length : {0.1, 3.0, 0.5, 0.6}) Frame(length);
    EXPECT_EQ(frames, 4);
    EXPECT_EQ(seconds, 3);
    UpdateScheduler::Instance().UnhookUpdate(perFrame);
    Frame();
    EXPECT_EQ(frames, 4);
}

struct NotingTask : Sdk::AsyncTaskManager::Task {
    NotingTask(std::string& order, char name) : order(order), name(name) {}
    Sdk::AsyncTaskManager::TaskPriority Priority() const override {
        return Sdk::AsyncTaskManager::TaskPriority::Normal;
    }
    bool ThreadSafe() const override { return true; }
    void Execute() override {
        if (name == 'b') throw std::runtime_error("broken");
    }
    // A task whose Execute threw is still finished, with the exception kept in the base class, so
    // 'b' shows up as '!'. The string has no lock, so this must run on the thread that reads it.
    void OnFinish() override { order += exception ? '!' : name; }
    std::string& order;
    char name;
};

TEST_F(SpareTimersTest, TasksFinishInOrderAndAnIdleThreadStartsAgain) {
    std::string order;
    auto& manager = Sdk::AsyncTaskManager::Instance();
    auto run = [&](std::string_view names) {
        size_t expected = order.size() + names.size();
        for (char name : names) manager.AddTask(std::make_shared<NotingTask>(order, name));
        // Frames of length 0 let finished tasks report without using up the idle time measured
        // below, and the yield gives the worker a turn.
        for (; order.size() < expected; std::this_thread::yield()) Frame(0);
    };
    run("abc");
    // 299 idle seconds keep the thread alive and 301 end it; the next task has to start it again.
    Frame(299);
    EXPECT_TRUE(manager.IsRunning());
    Frame(2);
    EXPECT_FALSE(manager.IsRunning());
    run("d");
    EXPECT_EQ(order, "a!cd");
}

TEST_F(SpareTimersTest, DebouncingRunsTheFirstActionLateAndThrottlingAtOnce) {
    auto run = [](double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) Frame();
    };
    std::vector<int> debounced, throttled;
    for (int call = 0; call < 3; ++call) {
        // Both helpers get the same key on purpose: their records must not disturb each other.
        DelayAction::Debounce("key", 200, Unowned([&, call] { debounced.push_back(call); }));
        DelayAction::Throttle("key", 400, Unowned([&, call] { throttled.push_back(call); }));
        run(0.1);
    }
    // The calls came at 0, 0.1 and 0.2 s and it is now 0.3 s, so each call must have restarted the
    // 200 ms wait. At 0.5 s the first call's action runs, not the last one's.
    EXPECT_TRUE(debounced.empty());
    run(0.2);
    EXPECT_EQ(debounced, std::vector{0});
    // 0.5 s after the first call the 400 ms window is over, so this action runs at once; calls 1
    // and 2 fell inside the window and were dropped.
    DelayAction::Throttle("key", 400, Unowned([&] { throttled.push_back(3); }));
    EXPECT_EQ(throttled, (std::vector{0, 3}));

    std::string story;
    const DelayAction::Invoker inBrackets =
        Unowned([&](const Callback<>& action) { story += "[", action(), story += "]"; });
    // Debounce is called first but finishes second, and both pass their action through the
    // invoker, which adds the brackets.
    DelayAction::Debounce("other", 100, inBrackets, Unowned([&] { story += "late"; }));
    DelayAction::Throttle("other", 100, inBrackets, Unowned([&] { story += "now"; }));
    run(0.2);
    EXPECT_EQ(story, "[now][late]");
}

}
