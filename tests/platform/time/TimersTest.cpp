/*
 * Checks delayed and repeating calls under a clock moved by hand. After and Every only enter a
 * call; it runs inside StepTimers, which Frame calls once the clock has moved, so a bare
 * StepTimers runs what is due without time passing. Calls end through their handle, their name or
 * the death of their owner.
 */
#include "platform/time/Timers.h"

#include <gtest/gtest.h>

#include <memory>

#include "platform/core/Clock.h"

using namespace Platform;

namespace {

class TimersTest : public testing::Test {
protected:
    void SetUp() override { Clock::UseManual(0); }
    void TearDown() override {
        Clock::SetScale(1);
        Clock::UseSystem();
    }
    static void Frame(double seconds = 0.1) {
        Clock::BeginFrame(seconds);
        StepTimers();
    }
    static void Frames(int count) {
        while (count-- > 0) Frame();
    }
};

}

TEST_F(TimersTest, DelayedCallsRunOnceInOrderOfTime) {
    std::string order;
    auto late = After(nullptr, 1, [&] { order += 'c'; });
    After(nullptr, 0.5, [&] { order += 'b'; });
    After(nullptr, 0, [&] { order += 'a'; });
    After(nullptr, 0.7, [&] { order += 'x'; }).Cancel();
    EXPECT_EQ(order, "");
    StepTimers();
    EXPECT_EQ(order, "a");
    Frames(9);
    EXPECT_EQ(order, "ab");
    EXPECT_TRUE(late.IsRunning());
    Frame();  // ten frames of a tenth make one second
    EXPECT_EQ(order, "abc");
    EXPECT_FALSE(late.IsRunning());
    late.Cancel();
}

TEST_F(TimersTest, ACallThatAsksForItselfRunsOnceAFrame) {
    int runs = 0;
    std::function<void()> again = [&] {
        // A call entered during a step waits for the next one even with no delay; otherwise all
        // five would run in the first frame.
        if (++runs < 5) After(nullptr, 0, again);
    };
    After(nullptr, 0, again);
    Frame();
    EXPECT_EQ(runs, 1);
    Frames(9);
    EXPECT_EQ(runs, 5);
}

TEST_F(TimersTest, RepeatingCallBeginsInThisFramesStepAndNeverCatchesUp) {
    int runs = 0, inner = 0;
    auto handle = Every(nullptr, "tick", 0, 1, [&] {
        // Only the first run starts the inner call, so there is a single one to count.
        if (runs++ == 0) Every(nullptr, "inner", 0, 0, [&] { ++inner; });
    });
    EXPECT_EQ(runs, 0);
    StepTimers();
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(inner, 1);  // began during the step and took part in it once
    Frames(10);
    EXPECT_EQ(runs, 2);
    EXPECT_EQ(inner, 11);
    // The clock goes from 1 to 4.5, past several due times, yet the call runs once. The next is
    // counted from here: nine frames reach 5.4, the tenth 5.5.
    Frame(3.5);
    EXPECT_EQ(runs, 3);
    Frames(9);
    EXPECT_EQ(runs, 3);
    Frame();
    EXPECT_EQ(runs, 4);
    handle.Cancel();
    // This call has no end of its own and holds a reference to a local, so it must not outlast the
    // test.
    CancelEvery(nullptr, "inner");
    Frames(20);
    EXPECT_EQ(runs, 4);
}

TEST_F(TimersTest, EndsWithItsOwnerByNameOrByItself) {
    auto owner = std::make_unique<Object>();
    Object other;
    int owned = 0, named = 0, others = 0, self = 0;
    // Never runs: the owner dies at 0.2. The two counted are runs of the repeating call below.
    After(owner.get(), 0.25, [&] { ++owned; });
    Every(owner.get(), "a", 0, 0.1, [&] { ++owned; });
    for (int i = 0; i < 2; ++i) Every(&other, "a", 0, 0.1, [&] { ++named; });
    Every(&other, "b", 0, 0.1, [&] { ++others; });
    // The call reads own by reference, which works because nothing runs before the first step,
    // when own is already set.
    TimerHandle own = Every(&other, "c", 0, 0.1, [&] {
        if (++self == 2) own.Cancel();
    });
    Frames(2);
    EXPECT_EQ(owned, 2);
    EXPECT_EQ(named, 4);
    owner.reset();
    CancelEvery(&other, "a");  // both of that name
    Frames(3);
    EXPECT_EQ(owned, 2);
    EXPECT_EQ(named, 4);
    EXPECT_EQ(others, 5);
    EXPECT_EQ(self, 2);
    CancelAllEvery(&other);
    Frame();
    EXPECT_EQ(others, 5);
}

TEST_F(TimersTest, RealTimeGoesOnWhileTheGameStands) {
    int game = 0, real = 0;
    After(nullptr, 0.5, [&] { ++game; });
    After(
        nullptr, 0.5, [&] { ++real; }, ClockKind::Real);
    // At scale 0 the frame moves real time by a second and game time by nothing.
    Clock::SetScale(0);
    Frame(1);
    EXPECT_EQ(game, 0);
    EXPECT_EQ(real, 1);
    Clock::SetScale(1);
    Frame(1);
    EXPECT_EQ(game, 1);
}

TEST_F(TimersTest, CancellingLetsGoOfWhatTheCallHeld) {
    auto held = std::make_shared<int>();
    auto handle = After(nullptr, 1000, [held] {});
    EXPECT_EQ(held.use_count(), 2);
    // The captured copy goes at once, not when the 1000 seconds are over.
    handle.Cancel();
    EXPECT_EQ(held.use_count(), 1);
}
