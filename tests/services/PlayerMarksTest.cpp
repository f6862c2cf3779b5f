#include "platform/SceneTest.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "services/player/CoolingTimeManager.h"
#include "services/player/RedPointManager.h"

using namespace Game;

namespace {

class PlayerMarksTest : public SceneTest {};

TEST_F(PlayerMarksTest, CoolDownsEndAtMidnightOrAfterTheirTime) {
    using Cooling = CoolingTimeManager;
    constexpr int64_t minute = 60'000;
    Clock::UseManual(1'800'000'000'000 / 86'400'000 * 86'400'000 + 23 * 60 * minute, "UTC");  // 23:00
    EXPECT_FALSE(Cooling::IsCooling(Cooling::CDType::OtherDay, "offer"));
    Cooling::UpdateCoolTime(Cooling::CDType::OtherDay, "offer");
    Cooling::UpdateCoolTime(Cooling::CDType::LossTime, "offer", CommonUtils::GetTimeStamp(), 90 * minute);
    Clock::Shift(60 * minute - 1);
    EXPECT_TRUE(Cooling::IsCooling(Cooling::CDType::OtherDay, "offer"));
    Clock::Shift(1);
    EXPECT_FALSE(Cooling::IsCooling(Cooling::CDType::OtherDay, "offer"));
    Clock::Shift(30 * minute - 1);
    EXPECT_TRUE(Cooling::IsCooling(Cooling::CDType::LossTime, "offer"));
    Clock::Shift(1);
    EXPECT_FALSE(Cooling::IsCooling(Cooling::CDType::LossTime, "offer"));

    Cooling::UpdateCoolTime(Cooling::CDType::LossTime, "offer", CommonUtils::GetTimeStamp(), minute);
    Cooling::RemoveCooling(Cooling::CDType::LossTime, "offer");
    EXPECT_FALSE(Cooling::IsCooling(Cooling::CDType::LossTime, "offer"));
    EXPECT_EQ(Cooling::GetIntervalTime("offer"), minute);

    constexpr int64_t wrongBy = 30 * 24 * 60 * minute;
    Clock::Shift(wrongBy);
    Cooling::UpdateCoolTime(Cooling::CDType::LossTime, "offer", CommonUtils::GetTimeStamp(), minute);
    Clock::Shift(-wrongBy);
    EXPECT_TRUE(Cooling::IsCooling(Cooling::CDType::LossTime, "offer"));
    Clock::Shift(minute);
    EXPECT_FALSE(Cooling::IsCooling(Cooling::CDType::LossTime, "offer"));
}

TEST_F(PlayerMarksTest, APanelsDotIsThatOfItsTabs) {
    using Dots = RedPointManager;
    EXPECT_FALSE(Dots::IsRedPoint(RedPointType::Theme));
    EXPECT_TRUE(SavedHome().redPoint.IsEmpty());  // looking writes nothing
    Dots::UpdateChildRedPoint(RedPointType::Theme, RedPointSubType::Theme_Bg, true, 12);
    EXPECT_TRUE(Dots::IsRedPoint(RedPointType::Theme, RedPointSubType::Theme_Bg, 12));
    EXPECT_FALSE(Dots::IsRedPoint(RedPointType::Theme));
    Dots::UpdateRedPoint(RedPointType::Theme, RedPointSubType::Theme_Face, true);
    EXPECT_TRUE(Dots::IsRedPoint(RedPointType::Theme));
    EXPECT_FALSE(Dots::IsRedPoint(RedPointType::Theme, RedPointSubType::Theme_Bg));
    Dots::UpdateChildRedPoint(RedPointType::Theme, RedPointSubType::Theme_Face, false);
    EXPECT_FALSE(Dots::IsRedPoint(RedPointType::Theme, RedPointSubType::Theme_Bg, 12));
    Dots::UpdateChildRedPoint(RedPointType::Room, RedPointSubType{7}, true, 12);
    EXPECT_TRUE(SavedHome().redPoint.Get(static_cast<int>(RedPointType::Room))->redPointChildData.Get("712"));
}

}
