#include "GameTest.h"
#include "events/errands/washing_day/BubbleSaleActivityModel.h"
#include "events/errands/washing_day/BubbleSaleConfigManager.h"
#include "events/kit/EventTrial.h"
#include "liveops/schedule/ActivityManager.h"
#include "protocol/activity.pb.h"

using namespace Game;

namespace {

class BubbleSaleTest : public GameTest {
protected:
    static constexpr int apple = 11003;
    static BubbleSaleActivityModel& Sale() { return BubbleSaleActivityModel::Instance(); }
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        EventTrials::RaiseLevelFor(Sale());
    }
    static void ScheduleWith(const std::string& id, const std::string& rows) {
        EventTrials::Schedule(Sale(), {.id = id, .config = R"({"bubblesaleconfig": [)" + rows + "]}"});
    }
    static int DiscountedOf200() {
        int count = 0;
        for (int i = 0; i < 200; ++i) count += Sale().GetBubbleDiscount(apple) > 0;
        return count;
    }
};

TEST_F(BubbleSaleTest, APriceFallsIntoTheFirstBandThatReachesIt) {
    ScheduleWith("bands", R"({"Id": 1, "Price": 10}, {"Id": 2, "Price": 50}, {"Id": 3, "Price": 100})");
    EXPECT_EQ(Sale().GetBubbleSaleConfigByPrice(30)->Id, 2);
    EXPECT_EQ(Sale().GetBubbleSaleConfigByPrice(100)->Id, 3);
    EXPECT_EQ(Sale().GetBubbleSaleConfigByPrice(101), nullptr);
}

TEST_F(BubbleSaleTest, DiscountsBeginWithTheWindowOfEachRun) {
    ScheduleWith("always", R"({"Id": 1, "Price": 999, "SaleProbability": 100, "SalePercent": 80})");
    EXPECT_EQ(DiscountedOf200(), 0);
    EXPECT_TRUE(Sale().CanShowUI());
    EXPECT_FALSE(Sale().CanShowUI()) << "once a day";
    EXPECT_EQ(DiscountedOf200(), 200);
    EXPECT_EQ(Sale().GetBubbleDiscount(apple), 80);
    EXPECT_EQ(Sale().GetBubbleDiscount(-5), 0);

    ScheduleWith("never", R"({"Id": 1, "Price": 999, "SaleProbability": 0, "SalePercent": 80})");
    EXPECT_FALSE(Sale().Storage().isShowStart);
    Sale().TryOpenMain();
    EXPECT_EQ(DiscountedOf200(), 0);

    ScheduleWith("dearer", R"({"Id": 1, "Price": 999, "SaleProbability": 100, "SalePercent": 150})");
    Sale().TryOpenMain();
    EXPECT_NEAR(DiscountedOf200(), 100, 30) << "the built-in sheet stands in";
}

TEST_F(BubbleSaleTest, ItsWindowStaysOpenInARunWithoutARewardTime) {
    Protocol::SGetResActivities schedule;
    EventTrials::AddRow(schedule, Sale(), {});
    schedule.mutable_activities(0)->clear_reward_end_time();
    ActivityManager::Instance().ParseActivityServerData(schedule);
    Sale().TryOpenMain();
    Run(3);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupBubbleSale));
}

TEST_F(BubbleSaleTest, ABubbleFromAMergeShowsItsTagAtOnce) {
    GoToBoard();
    ScheduleWith("always", R"({"Id": 1, "Price": 999, "SaleProbability": 100, "SalePercent": 65})");
    EventTrials::StartAndJoin(Sale());
    Play("option frame-rate 10");
    for (int merge = 0; merge < 200 && Show("sale-bubbles").As<int>() == 0; ++merge)
        Play("option cell 30=11005", "option cell 31=11005", "drag cell 30 31", "run 0.3");
    Play("expect texts has -35%");
}

}
