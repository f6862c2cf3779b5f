#include "platform/core/Clock.h"

#include <gtest/gtest.h>

using Platform::Clock;

namespace {

constexpr int64_t hour = 3600'000;

class ClockTest : public testing::Test {
protected:
    void TearDown() override {
        Clock::SetScale(1);
        Clock::UseSystem();
    }
};

}

TEST_F(ClockTest, GameTimeFollowsTheScaleRealTimeDoesNot) {
    Clock::UseManual(1'000'000);
    double game = Clock::GameTime();
    Clock::BeginFrame(3.5);  // never capped
    EXPECT_DOUBLE_EQ(Clock::FrameTime(), 3.5);
    Clock::SetScale(0.5);
    Clock::BeginFrame(1);
    EXPECT_DOUBLE_EQ(Clock::FrameTime(), 0.5);
    EXPECT_DOUBLE_EQ(Clock::UnscaledFrameTime(), 1);
    Clock::SetScale(0);
    Clock::BeginFrame(1);
    EXPECT_NEAR(Clock::GameTime() - game, 4, 1e-9);
    EXPECT_DOUBLE_EQ(Clock::RealTime(), 5.5);
    EXPECT_EQ(Clock::DeviceMs(), 1'005'500);
}

TEST_F(ClockTest, PausePassesOnRealAndDeviceClockOnly) {
    Clock::UseManual(0);
    Clock::BeginFrame(1);
    double game = Clock::GameTime();
    Clock::PassPaused(60);
    Clock::BeginFrame(0.25);
    EXPECT_NEAR(Clock::GameTime() - game, 0.25, 1e-9);
    EXPECT_DOUBLE_EQ(Clock::RealTime(), 61.25);
    Clock::Shift(-10'000);
    EXPECT_EQ(Clock::DeviceMs(), 51'250);
    EXPECT_DOUBLE_EQ(Clock::RealTime(), 61.25);
}

TEST_F(ClockTest, NextMidnightAcrossSummerTime) {
    // Rules of the zone written out, so that the test needs no zone files.
    const char* berlin = "CET-1CEST,M3.5.0,M10.5.0/3";
    const char* havana = "CST5CDT,M3.2.0/0,M11.1.0/1";  // spring skips midnight, autumn has it twice
    struct Case {
        const char* zone;
        int64_t after, midnight;
    } cases[] = {
        {berlin, 1774738800000 + hour, 1774738800000 + 23 * hour},  // 29 March 2026 has 23 hours
        {berlin, 1792879200000 + hour, 1792879200000 + 25 * hour},  // 25 October 2026 has 25 hours
        {berlin, 1774738800000, 1774738800000 + 23 * hour},         // midnight itself belongs to the new day
        {havana, 1772942400000 - 2 * hour, 1772946000000},          // 8 March 2026 begins at one o'clock
        {havana, 1793505600000 - 2 * hour, 1793505600000},          // 1 November 2026: the first of two midnights
        {havana, 1793505600000 + hour / 2, 1793505600000 + 25 * hour},
        {"UTC", -1, 0},
    };
    for (const Case& c : cases) {
        Clock::UseManual(0, c.zone);
        EXPECT_EQ(Clock::NextLocalMidnight(c.after), c.midnight) << c.zone << " after " << c.after;
    }
}

TEST_F(ClockTest, LocalDateUsesTheOffsetOfThatInstant) {
    Clock::UseManual(0, "CET-1CEST,M3.5.0,M10.5.0/3");
    EXPECT_EQ(Clock::ZoneOffsetSeconds(1767225600000), 3600);  // January 2026
    EXPECT_EQ(Clock::ZoneOffsetSeconds(1783000000000), 7200);  // July 2026
    auto date = Clock::ToLocal(1767225599999);                 // just before 2026 in UTC
    EXPECT_EQ(date.year, 2026);
    EXPECT_EQ(date.hour, 0);
    EXPECT_EQ(date.second, 59);
    EXPECT_EQ(date.weekday, 4);
}
