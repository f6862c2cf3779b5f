#include <algorithm>

#include "GameTest.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeManager.h"
#include "game/orders/model/BaseOrderManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "platform/data/Json.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/records/Order.h"

using namespace Game;

namespace {

class WishingWalkTest : public GameTest {
protected:
    static StarJourneyModel& Walk() { return StarJourneyModel::Instance(); }
    void Begin(int level) {
        StartGame();
        GoToBoard();
        Play("option cell 33=100004", Format("option level {0}", level), "run 1");
        EventTrials::Schedule(Walk(), {});
        Run(1.1);
    }
    // One gate that opens again and again, and a quota of one ordinary order. The order of the week brings 4 stars.
    void ScheduleOneGate(int stars, int items = 1) {
        EventTrials::Schedule(Walk(), {.id = "one gate",
                                       .config = Format(R"({{
            "starjourneyconfig": [{{"Id": 1, "StarNum": 1, "DiscountLimit": 9, "Discount": 50, "Coefficient": 1}}],
            "starjourneystage": [{{"Id": 1, "StarNum": {0}, "ItemNum": [{1}], "ItemWeight": [1],
                "Random5OrderRange": [0, 0], "Random4OrderRange": [0, 0], "RandomOtherOrderRange": [0, 0],
                "Random5OrderNum": [0], "Random4OrderNum": [0], "RandomOtherOrderNum": [0],
                "Random5OrderWeight": [1], "Random4OrderWeight": [1], "RandomOtherOrderWeight": [1]}}],
            "starjourneytasklimit": [
                {{"Id": 1, "OrderType": 1, "LimitNum": 1, "TaskNum": [1, 1], "TaskNumLevel10": [1, 1]}},
                {{"Id": 2, "OrderType": 80, "LimitNum": 4, "TaskNum": [0, 0], "TaskNumLevel10": [0, 0]}}]}})",
                                                        stars, items)});
        Run(1.1);
    }
    static int CountItems() {
        int all = MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main);
        for (const auto& [id, count] : MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main)) all += count;
        return all;
    }
    static bool Serve(bool withStar) {
        for (const OrderPtr& order : BaseOrderManager::CurrentOrders().Copy())
            if ((Walk().StarsOf(*order) > 0) == withStar)
                return BaseOrderManager::Instance().Serve(order, {.checkHave = false}).has_value();
        return false;
    }
};

// Plays every stage and the last one twice. Now and then another order is served first, or the game starts anew.
TEST_F(WishingWalkTest, TheStripIsNeverWithoutAStar) {
    constexpr int stages = 14, mostStars = 8;
    for (int level : {8, 25}) {
        Begin(level);
        for (int stage = 1; stage <= stages; ++stage) {
            for (int served = 0; !Walk().CanShowGetReward(); ++served) {
                ASSERT_LE(served, mostStars) << "stage " << stage;
                if ((stage + served) % 3 == 0) Serve(/*withStar=*/false);
                Run(0.1);
                ASSERT_TRUE(Serve(/*withStar=*/true)) << "no star in stage " << stage << " after " << served;
                Run(0.1);
            }
            EXPECT_TRUE(Walk().UseStar({}));
            EXPECT_FALSE(Walk().UseStar({}));
            MergeManager::Instance().RemoveBoardItems(MergeBoardEnum::Main, Walk().StarJourney().rewardId.Copy());
            Run(0.1);
        }
        EXPECT_EQ(Walk().GetCurrentState(), 13);
        QuitGame();
    }
}

TEST_F(WishingWalkTest, TheShopSellsAtHomeBeforeTheBoardWasVisited) {
    Begin(12);
    RestartGame();
    EventTrials::Schedule(Walk(), {});
    Play("option gems 1000", "run 1");
    OrderList orders = BaseOrderManager::CurrentOrders().Copy();
    auto order = std::ranges::find_if(orders, [](const OrderPtr& each) {
        return Walk().StarsOf(*each) > 0 && Walk().GetGemBuyPrice(*each).gems > 0;
    });
    ASSERT_NE(order, orders.end());
    const int price = Walk().GetGemBuyPrice(**order).gems, stars = Walk().GetStarNum() + Walk().StarsOf(**order);
    EXPECT_TRUE(Walk().Buy(*order));
    EXPECT_FALSE(Walk().Buy(*order)) << "it is served";
    EXPECT_EQ(Walk().GetStarNum(), stars);
    EXPECT_EQ(Show("gems").As<int>(), 1000 - price);
    StarJourneyModel::OpenStarJourneyPanel();
    Play("run 1", "expect texts has \"The gate is open! Take what your orders still need.\"");
}

// The last thing may come while the shop is open.
TEST_F(WishingWalkTest, AnOrderThatLacksNothingIsNotForSale) {
    Begin(12);
    StarJourneyModel::OpenStarJourneyPanel();
    Run(3);
    int cell = 22;
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        if (Walk().StarsOf(*order) > 0)
            for (int item : Walk().GetGemBuyPrice(*order).missing) Play(Format("option cell {0}={1}", cell++, item));
    Play("run 0.1", "expect texts has \"Serve the orders that carry a star.\"");
}

TEST_F(WishingWalkTest, StarsThatAreOverCountForTheNextGateAndAllOpenGatesArePaidAtTheEnd) {
    Begin(12);
    const int before = CountItems();
    Walk().AddStar(4);
    EXPECT_TRUE(Walk().UseStar({}));
    EXPECT_EQ(Walk().GetCurrentProgress(), (Progress{3, 2}));
    EXPECT_EQ(CountItems(), before + 1);
    Play("clock +400000");
    for (int looks = 0; looks < 2; ++looks) EventTrials::Schedule(Walk(), {.id = "next"});
    EXPECT_EQ(CountItems(), before + 3);
    EXPECT_EQ(Walk().GetCurrentProgress(), (Progress{0, 1}));
}

TEST_F(WishingWalkTest, AfterARestartAGateCostsWhatItDidInItsRun) {
    Begin(12);
    ScheduleOneGate(100);
    Walk().AddStar(130);
    const int before = CountItems();
    QuitGame();
    StartGame();
    Play("clock +400000");
    for (int looks = 0; looks < 2; ++looks) ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(CountItems(), before + 1);
}

// Saves of other versions note the prize only when it is collected.
TEST_F(WishingWalkTest, AnOpenGateIsPaidAtTheEndAlsoIfTheSaveLacksItsPrize) {
    Begin(12);
    Walk().AddStar(1);
    ASSERT_TRUE(Walk().CanShowGetReward());
    Walk().StarJourney().rewardId.Clear();
    const int before = CountItems();
    QuitGame();
    StartGame();
    Play("clock +400000");
    for (int looks = 0; looks < 2; ++looks) ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(CountItems(), before + 1);
}

// A stage builds on the one before.
TEST_F(WishingWalkTest, NoTextTakesAStageOrAPrizeAway) {
    Begin(12);
    auto open = [] {
        Walk().AddStar(Walk().GetNeedTotalStar() - Walk().GetStarNum());
        EXPECT_TRUE(Walk().UseStar({}));
    };
    for (int gate = 1; gate <= 4; ++gate) open();
    const int need = Walk().GetNeedTotalStar();

    const JsonValue builtIn = SheetTexts::LoadBuiltIn(Walk());
    auto hear = [&](size_t count, size_t brokenRow) {
        JsonValue sheets = builtIn, stages(JsonValue::Kind::List);
        const std::string source = "Configs/StarJourney/starjourney/starjourneystage";
        for (size_t i = 0; i < count; ++i) {
            JsonValue row = builtIn[source][i];
            if (i == brokenRow) row.Set("ItemNum", JsonValue(JsonValue::Kind::List));
            stages.Add(row);
        }
        sheets.Set(source, stages);
        EventTrials::Schedule(Walk(),
                              {.end = 300'000 + static_cast<int64_t>(count), .config = SheetTexts::ToText(sheets)});
    };
    hear(13, 2);
    EXPECT_EQ(Walk().GetNeedTotalStar(), need) << "with a gap";
    hear(3, 13);
    open();
    EXPECT_EQ(Walk().GetCurrentState(), 5) << "with fewer stages";

    Walk().AddStar(Walk().GetNeedTotalStar() - Walk().GetStarNum());
    const int before = CountItems();
    QuitGame();
    StartGame();
    Play("clock +400000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_GT(CountItems(), before);
}

TEST_F(WishingWalkTest, TheOrderOfTheWeekDoesNotStandInForAStar) {
    Begin(12);
    ScheduleOneGate(100);
    const OrderPtr ofTheWeek = BaseOrderManager::CurrentOrders()[0];
    ofTheWeek->slot = static_cast<int>(SlotType::WeekReward);
    ofTheWeek->type = static_cast<int>(OrderType::WeekReward);
    Walk().StarJourney().taskStarNumDic.Remove(ofTheWeek->id);
    EXPECT_EQ(Walk().StarsOf(*ofTheWeek), 4);
    for (int served = 0; served < 4; ++served) {
        Walk().ResetOrderTime();
        const OrderList orders = BaseOrderManager::CurrentOrders().Copy();
        auto star = std::ranges::find_if(
            orders, [&](const OrderPtr& order) { return order != ofTheWeek && Walk().StarsOf(*order) > 0; });
        ASSERT_NE(star, orders.end()) << "after " << served;
        ASSERT_TRUE(BaseOrderManager::Instance().Serve(*star, {.checkHave = false}));
        Run(0.1);
    }
}

TEST_F(WishingWalkTest, AGateThatOpensForWantOfOrdersHasItsPrize) {
    Begin(12);
    ScheduleOneGate(2);
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        order->type = static_cast<int>(OrderType::LimitTime);
    Walk().StarJourney().taskStarNumDic.Clear();
    Walk().StarJourney().taskCompletedNumDic.Set(static_cast<int>(OrderType::Random1), 9);
    Walk().ResetOrderTime();
    ASSERT_TRUE(Walk().CanShowGetReward());
    EXPECT_EQ(Walk().StarJourney().rewardId.Count(), 1);
}

TEST_F(WishingWalkTest, ASlipInANumberDoesNotHoldUpTheGame) {
    constexpr int slip = 2'000'000'000, most = 5000;
    Begin(12);
    const int before = CountItems();
    ScheduleOneGate(1, slip);
    Walk().AddStar(1);
    EXPECT_TRUE(Walk().UseStar({}));
    for (int i = 0; i < 2; ++i) Walk().AddStar(slip);
    EXPECT_GT(Walk().GetStarNum(), 0);
    Play("clock +400000");
    for (int looks = 0; looks < 2; ++looks) EventTrials::Schedule(Walk(), {.id = "next"});
    EXPECT_GT(CountItems(), before);
    EXPECT_LT(CountItems(), before + most);
}

TEST_F(WishingWalkTest, TheGateHoldsWhatTheOrdersOfNowLack) {
    Begin(12);
    ScheduleOneGate(1);
    Walk().AddStar(1);
    const OrderPtr left = BaseOrderManager::CurrentOrders()[0];
    left->needItemIds.Clear();
    left->needItemIds.Add(11007);
    left->needItemNums.Clear();
    left->needItemNums.Add(1);
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders().Copy())
        if (order != left) SavedOrders().orders.Remove(order);
    Walk().ResetOrderTime();
    EXPECT_TRUE(Walk().UseStar({}));
    EXPECT_EQ(RowOf(Walk().StarJourney().rewardId[0])->in_line, RowOf(11007)->in_line);
}

TEST_F(WishingWalkTest, AnOrderThatComesWithAStarIsOfferedAtOnce) {
    Begin(12);
    ScheduleOneGate(100);
    Walk().StarJourney().taskStarNumDic.Clear();
    Walk().StarJourney().taskCompletedNumDic.Clear();
    Walk().StarJourney().taskDiscountShowDic.Clear();
    BaseOrderManager::AnnounceOrders({});
    Run(0.1);
    EXPECT_EQ(Walk().GetDiscountShowCount(1), 1);
}

}
