#include "common/time/TimeTexts.h"

#include <gtest/gtest.h>

#include "common/time/Calendar.h"

using namespace Game;

namespace {

constexpr int64_t second = 1000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;

TEST(TimeTextsTest, CountdownsShowTheUnitsThatMatter) {
    const struct {
        int64_t time;
        const char *brief, *full;
    } countdowns[] = {
        {-5 * second, "00:00:00", "00:00:00"},
        {59'999, "00:00:59", "00:00:59"},
        {hour + 2 * minute + 5 * second, "01:02:05", "01:02:05"},
        {day - 1, "23:59:59", "23:59:59"},
        {day + 29 * minute, "1d", "1d 00:29"},
        {day + 45 * minute, "1d 1h", "1d 00:45"},
        {day + 2 * hour + 3 * minute + 4 * second, "1d 2h", "1d 02:03"},
        {400 * day, "400d", "400d 00:00"},
    };
    for (const auto& [time, brief, full] : countdowns) {
        EXPECT_EQ(CommonUtils::FormatLongToTimeStr(time), brief);
        EXPECT_EQ(CommonUtils::FormatLongToTimeStr(time, true), full);
    }
}

TEST(TimeTextsTest, TwoUnitsOrTheLargerOne) {
    const struct {
        int seconds;
        const char *brief, *both, *plain;
    } texts[] = {
        {59, "0m", "00:59", "00:59"},        {3599, "59m", "59:59", "59:59"}, {3600, "1h", "01:00", "01:00:00"},
        {86399, "23h", "23:59", "23:59:59"}, {86400, "1d", "01:00", "1d"},    {90000, "1d", "01:01", "1d 01h"},
    };
    for (const auto& [seconds, brief, both, plain] : texts) {
        EXPECT_EQ(TimeUtils::GetTimeString(seconds, true), brief);
        EXPECT_EQ(TimeUtils::GetTimeString(seconds, false), both);
        EXPECT_EQ(CommonUtils::DisplayTimeStr(seconds), plain);
    }
}

TEST(TimeTextsTest, IconsShowOnlyWhatHasRoom) {
    const std::pair<int64_t, const char*> texts[] = {
        {26 * hour, "1d 2h"},      {day - 1, "23h"},    {3 * hour + 20 * minute + 54 * second, "3h 20m"},
        {3 * hour + 59'999, "3h"}, {hour - 1, "59:59"}, {-5 * second, "00:00"},
    };
    for (const auto& [time, brief] : texts) EXPECT_EQ(CommonUtils::IconTimeStr(time), brief);
}

// Ten minutes around midnight in Greenwich are one evening in New York.
TEST(CalendarTest, DaysBeginAtMidnightOfTheirZone) {
    int64_t midnight = 20'000 * day;
    Clock::UseManual(midnight + 5 * minute, "America/New_York");
    EXPECT_FALSE(CommonUtils::IsSameDay(midnight - 1, midnight));
    EXPECT_TRUE(CommonUtils::IsSameDayWithToday(midnight - 5 * minute));
    EXPECT_FALSE(CommonUtils::IsSameDayWithToday(midnight + 5 * hour));
    EXPECT_EQ(CommonUtils::GetDayInterval((midnight + 3 * day) / 1000, midnight / 1000 - 1), 4);
    EXPECT_EQ(CommonUtils::GetNextUTCMidnight(midnight - second), midnight);
    EXPECT_EQ(CommonUtils::GetTomorrowTimestamp(midnight), (midnight + day) / 1000);
    Clock::UseSystem();
}

}
