#include "common/time/GiftTimer.h"

#include <gtest/gtest.h>

#include "platform/core/Clock.h"

TEST(GiftTimerTest, AWrongClockNeitherAddsNorTakesTime) {
    using Platform::Clock;
    constexpr int64_t minute = 60'000;
    Clock::UseManual(1'767'261'600'000);
    Game::GiftTimer timer("gift");
    int64_t end = Clock::DeviceMs() + 10 * minute;
    auto left = [&] { return timer.TimeLeft(end, Clock::DeviceMs()); };
    EXPECT_EQ(left(), 10 * minute);
    for (int64_t jump : {120 * minute, -120 * minute}) {
        Clock::Shift(jump);
        EXPECT_EQ(left(), jump > 0 ? 0 : 10 * minute);
        Clock::Shift(-jump);
        EXPECT_EQ(left(), 10 * minute);
    }
    Clock::PassPaused(60);
    Clock::Shift(-120 * minute);
    EXPECT_EQ(left(), 9 * minute) << "set back while the game was paused";

    timer = Game::GiftTimer("gift");
    Clock::Shift(-120 * minute);
    EXPECT_EQ(left(), 9 * minute) << "set back between two runs";
    end = Clock::DeviceMs() + 14 * minute;
    EXPECT_EQ(left(), 14 * minute) << "a second gift";

    Clock::PassPaused(15 * 60);
    EXPECT_EQ(left(), 0);
    Clock::Shift(-120 * minute);
    EXPECT_EQ(left(), 0);
    timer = Game::GiftTimer("gift");
    EXPECT_EQ(left(), 0) << "a gift that is over stays so";

    end = Clock::DeviceMs() + 14 * minute;
    EXPECT_EQ(left(), 14 * minute);
    Clock::Sleep(15 * 60);
    Clock::Shift(-15 * minute);
    EXPECT_EQ(left(), 0) << "set back after a night";
    Clock::UseSystem();
}
