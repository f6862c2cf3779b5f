#include "common/time/GiftTimer.h"

#include <gtest/gtest.h>

#include "platform/core/Clock.h"
#include "platform/data/Preferences.h"

TEST(GiftTimerTest, AClockThatIsSetBackAddsNoTime) {
    using Platform::Clock;
    constexpr int64_t minute = 60'000;
    Clock::UseManual(1'767'261'600'000);
    Game::GiftTimer timer("gift");
    int64_t end = Clock::DeviceMs() + 10 * minute;
    auto left = [&] {
        end = timer.CorrectEnd(end, Clock::DeviceMs());
        return end == 0 ? 0 : end - Clock::DeviceMs();
    };
    EXPECT_EQ(left(), 10 * minute);
    Clock::PassPaused(60);
    Clock::Shift(-120 * minute);
    EXPECT_EQ(left(), 9 * minute) << "set back while the game was paused";

    timer = Game::GiftTimer("gift");
    Clock::Shift(-120 * minute);
    EXPECT_EQ(left(), 9 * minute) << "set back between two runs";
    end += 5 * minute;
    EXPECT_EQ(left(), 14 * minute) << "a second gift";

    Clock::Shift(15 * minute);
    EXPECT_EQ(left(), 0);
    Clock::Shift(-120 * minute);
    EXPECT_EQ(left(), 0);
    EXPECT_FALSE(Platform::Preferences::Has("gift"));
    Clock::UseSystem();
}
