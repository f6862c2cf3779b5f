/*
 * Runs coroutines that wait on Task and TaskSource under a clock moved by hand. The small
 * coroutines Hear, Add and Note await what a test gives them, Fail throws after a frame, and
 * strings record who resumed and in which order. A source resumes its waiters inside Complete,
 * while waits on time or frames go on only through Frame, which moves the clock before it steps
 * the routines.
 */
#include "platform/time/Task.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "ExpectError.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/time/Routine.h"

using namespace Platform;

namespace {

class TaskTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::UseManual(0);
        Log::SetEcho(Log::Level::Silent);
        Log::ClearEntries();
    }
    void TearDown() override {
        Clock::UseSystem();
        Log::SetEcho(Log::Level::Warning);
    }
    static void Frame(double seconds = 0.1) {
        Clock::BeginFrame(seconds);
        StepRoutines();
    }
};

Routine Hear(Task<std::string> task, std::string& heard) {
    heard += "(";
    heard += co_await task;
    heard += ")";
}

Task<int> Add(Task<int> a, Task<int> b) {
    int first = co_await a;
    // This wait starts only once a is done, and b may complete meanwhile: its value is kept until
    // it is asked for below.
    co_await Seconds(0.2);
    co_return first + co_await b;
}

Task<> Fail(std::string text) {
    // Waiting first makes the failure come from a later step, when the caller has already awaited
    // the task or dropped it.
    co_await NextFrame();
    throw std::runtime_error(text);
}

Task<> Note(Task<> task, std::string& notes, std::string name) {
    try {
        co_await task;
        notes += name;
    } catch (const std::exception& error) {
        notes += error.what();
    }
}

}

TEST_F(TaskTest, CompletingResumesWaitersInsideTheCall) {
    std::string heard;
    TaskSource<std::string> source;
    StartShared(Hear(source.GetTask(), heard));
    StartShared(Hear(source.GetTask(), heard));
    EXPECT_EQ(heard, "((");
    EXPECT_TRUE(source.Complete("x"));
    // Both waiters ran to their end one after the other, each adding "x)", before Complete
    // returned.
    EXPECT_EQ(heard, "((x)x)");
    EXPECT_FALSE(source.Complete("y"));
    StartShared(Hear(source.GetTask(), heard));  // done already: no wait
    EXPECT_EQ(heard, "((x)x)(x)");
}

TEST_F(TaskTest, ASourceThatDiesCancels) {
    std::string heard;
    Task<std::string> task;
    {
        TaskSource<std::string> source;
        // The copy shares the state, so the task is cancelled only when both have gone at the
        // closing brace.
        auto copy = source;
        task = source.GetTask();
        StartShared(Hear(task, heard));
        EXPECT_FALSE(task.IsDone());
    }
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_EQ(heard, "()");
}

TEST_F(TaskTest, FunctionsMayWaitAndOutliveStoppedRoutines) {
    TaskSource<int> a, b;
    Task<int> sum = Add(a.GetTask(), b.GetTask());
    a.Complete(2);
    b.Complete(3);
    // Add was called directly and not through StartShared, so this leaves it running.
    StopAllShared();
    Frame();
    EXPECT_FALSE(sum.IsDone());
    // The second tenth fills the 0.2 seconds, and 2 + 3 gives 5.
    Frame();
    ASSERT_TRUE(sum.IsDone());
    EXPECT_EQ(sum.await_resume(), 5);
}

TEST_F(TaskTest, FailureReachesTheWaiterOrElseTheLog) {
    ExpectError("hail");
    std::string notes;
    Note(Fail("rain"), notes, "dry");
    Frame();
    EXPECT_EQ(notes, "rain");
    EXPECT_TRUE(Log::Entries().empty());
    // Nobody awaits this one, so its error ends in the log.
    Fail("hail");
    Frame();
    ASSERT_EQ(Log::Entries().size(), 1u);
    EXPECT_NE(Log::Entries()[0].text.find("hail"), std::string::npos);
}

TEST_F(TaskTest, AllOfEndsWithTheLast) {
    std::string notes;
    TaskSource<> a;
    TaskSource<int> b;
    // The empty task counts as done, and the failure in the first frame is held back until a, the
    // last, completes.
    Note(AllOf({a.GetTask(), Task<>(), Fail("rain"), b.GetTask()}), notes, "all");
    Note(AllOf({a.GetTask(), b.GetTask()}), notes, "two");
    Note(AllOf({}), notes, "none");
    EXPECT_EQ(notes, "none");
    Frame();
    b.Complete(1);
    EXPECT_EQ(notes, "none");
    a.Complete();
    EXPECT_EQ(notes, "noneraintwo");
}

TEST_F(TaskTest, AStoppedRoutineIsNotResumed) {
    std::string heard;
    TaskSource<std::string> source;
    auto routine = StartShared(Hear(source.GetTask(), heard));
    routine.Stop();
    source.Complete("x");
    EXPECT_EQ(heard, "(");
}
