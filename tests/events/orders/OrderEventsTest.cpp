#include <algorithm>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/orders/limittime/LimitTimeOrderModel.h"
#include "events/orders/line/LimitOrderLineModel.h"
#include "events/orders/parcels/ActivitySurpriseBoxModel.h"
#include "events/orders/parcels/SurpriseBoxModel.h"
#include "events/orders/wedding/CrazeOrderModel.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/rules/Collecting.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Game.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

class OrderEventsTest : public GameTest {
protected:
    static constexpr int64_t Minute = 60;

    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        Play("option level 12");
        Play("option cell 33=100004");  // orders ask only for what the player can produce
    }
    static OrderList Open(OrderType type) { return BaseOrderManager::Instance().GetOrdersByType(type); }
    static void Serve(OrderType type) {
        ASSERT_TRUE(BaseOrderManager::Instance().Serve(Open(type).at(0), {.checkHave = false}));
    }

    // The order lasts an hour. Its rows have the ids from 9001 on.
    void ScheduleHotOrder(const std::string& run, int64_t minutes,
                          const std::vector<int>& levels = {5, 10, 15, 15, 20, 20}) {
        std::string rows;
        for (int id = 0; int level : levels) {
            rows += id > 0 ? ", {" : "{";
            rows += Format(R"("Id": {0}, "Level": {1}, )", 9000 + ++id, level);
            rows += R"("MinDifficulty": [2], "MaxDifficulty": [9], "RewardIds": [101], "RewardNums": [3]})";
        }
        EventTrials::Schedule(
            Hot(), {.id = run,
                    .end = minutes * Minute,
                    .config = R"({"limittimeordersetting": [{"Id": 1, "OpenTime": 60}], "limittimeorderconfig": [)" +
                              rows + "]}"});
    }
    // The chain of the levels 11 to 20 lasts 30, 60 and 30 minutes; no item fits the order 9014.
    void ScheduleLine(const std::string& run, int64_t minutes) {
        EventTrials::Schedule(Line(), {.id = run, .end = minutes * Minute, .config = R"({"timeorderlinegroup": [
            {"Id": 1, "Level": 15, "OrderIds": [9011], "Group": 2},
            {"Id": 2, "Level": 10, "OrderIds": [9014], "Group": 1},
            {"Id": 3, "Level": 20, "OrderIds": [9011, 9012, 9013], "RewardIds": [101], "RewardNums": [7], "Group": 1}],
          "timeorderlineconfig": [
            {"Id": 9011, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 30},
            {"Id": 9012, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 60},
            {"Id": 9013, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 30},
            {"Id": 9014, "MinDifficulty": [0], "MaxDifficulty": [0], "OpenTime": 30}]})"});
    }
    static LimitTimeOrderModel& Hot() { return LimitTimeOrderModel::Instance(); }
    static LimitOrderLineModel& Line() { return LimitOrderLineModel::Instance(); }
};

TEST_F(OrderEventsTest, TheHotOrderSuitsTheLevelAndComesOnceInARun) {
    ScheduleHotOrder("short", 60);
    EXPECT_FALSE(Hot().TryJoin());
    ScheduleHotOrder("first", 61);
    ASSERT_TRUE(Hot().TryJoin());
    EXPECT_EQ(Hot().OrderId(), 9003);
    Serve(OrderType::LimitTime);
    EXPECT_TRUE(Hot().IsTimeEnd());
    EXPECT_FALSE(Hot().TryJoin());

    ScheduleHotOrder("second", 61);
    ASSERT_TRUE(Hot().TryJoin()) << "a row that was served must come again";
    Play("option level 25");
    ScheduleHotOrder("third", 61);
    EXPECT_TRUE(Open(OrderType::LimitTime).empty());
    ASSERT_TRUE(Hot().TryJoin());
    EXPECT_EQ(Hot().OrderId(), 9005);

    Play("option ClearTimeOrder");
    EXPECT_TRUE(Open(OrderType::LimitTime).empty());
    EXPECT_TRUE(Hot().TryJoin());
}

TEST_F(OrderEventsTest, ALevelThatIsTooHighHidesNoRowBehindIt) {
    ScheduleHotOrder("slip", 61, {5, 99, 15});
    ASSERT_TRUE(Hot().TryJoin());
    EXPECT_EQ(Hot().OrderId(), 9003);
}

TEST_F(OrderEventsTest, AnOrderThatExpiresAwayFromTheBoardLeavesTheSave) {
    ScheduleHotOrder("first", 600);
    ASSERT_TRUE(Hot().TryJoin());
    QuitGame();
    StartGame();
    ScheduleHotOrder("first", 600);
    EXPECT_EQ(Open(OrderType::LimitTime).size(), 1u);
    Play("clock +3601");
    ScheduleHotOrder("first", 540);
    EXPECT_TRUE(Open(OrderType::LimitTime).empty());
    EXPECT_FALSE(Hot().TryJoin());
}

TEST_F(OrderEventsTest, EachCourseHasItsOwnDeadlineAndAMissedOneEndsTheChain) {
    ScheduleLine("short", 120);
    EXPECT_FALSE(Line().TryJoin());
    ScheduleLine("first", 121);
    ASSERT_TRUE(Line().TryJoin());
    EXPECT_EQ(Line().GroupId(), 3);
    EXPECT_EQ(Line().GetJoinLeftTime(), 30 * Minute * 1000);

    Play("clock +1200");
    Serve(OrderType::LimitLine);
    EXPECT_EQ(Line().GetJoinLeftTime(), 60 * Minute * 1000);
    EXPECT_EQ(Line().GetOrderProgress(), "1/3");

    int gems = Show("gems").As<int>();
    BaseOrderManager::AnnounceOrders(Open(OrderType::LimitLine));
    Run(1);
    Play("clock +3600");
    Run(1.1);
    EXPECT_TRUE(Open(OrderType::LimitLine).empty());
    EXPECT_FALSE(Line().TryJoin());
    EXPECT_EQ(Show("gems").As<int>(), gems);
    Run(2);
    EXPECT_TRUE(UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupLimitOrder)) << "nobody says goodbye";
}

TEST_F(OrderEventsTest, ARunThatEndsBeforeTheDeadlineSaysGoodbyeAtTheLaidTable) {
    ScheduleLine("first", 121);
    ASSERT_TRUE(Line().TryJoin());
    Serve(OrderType::LimitLine);
    Run(1.1);
    ScheduleLine("first", 0);
    Run(3);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupLimitOrder));
    EXPECT_EQ(Line().GetGroupOrderCount(), 3);
}

TEST_F(OrderEventsTest, ACourseThatFollowsAfterTheRunsEndHasNoCard) {
    ScheduleLine("first", 121);
    ASSERT_TRUE(Line().TryJoin());
    Run(2);
    BaseOrderArea* card = BaseOrderController::Instance()->GetTaskItemByType(OrderType::LimitLine);
    ASSERT_TRUE(card && card->OnSpecialComplete(/*isDiscount=*/false));
    Run(0.5);
    ScheduleLine("first", 0);
    Run(5);
    EXPECT_EQ(Open(OrderType::LimitLine).size(), 1U);  // it comes back if the run is prolonged
    EXPECT_FALSE(BaseOrderController::Instance()->GetTaskItemByType(OrderType::LimitLine));
}

TEST_F(OrderEventsTest, WhoeverHasLookedAtTheTableHearsOnceThatTheTimeIsUp) {
    ScheduleLine("first", 121);
    ASSERT_TRUE(Line().TryJoin());
    Serve(OrderType::LimitLine);
    auto look = [&] {
        Run(3);
        const bool isOpen = IsOpen(UINameConst::UIPopupLimitOrder);
        UIManager::Instance().CloseWindow(UINameConst::UIPopupLimitOrder, CloseMode::Destroy);
        return isOpen;
    };
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupLimitOrder);
    EXPECT_TRUE(look());
    EXPECT_FALSE(look());
    Play("clock +3600");
    EXPECT_TRUE(look()) << "nobody says goodbye";
    EXPECT_FALSE(look() || Line().SayGoodbye(UINameConst::UIPopupLimitOrder));
}

TEST_F(OrderEventsTest, WhoeverLeavesRightAfterTheLastOrderSeesTheLaidTableWhenTheyAreBack) {
    ScheduleLine("first", 600);
    ASSERT_TRUE(Line().TryJoin());
    for (int i = 0; i < 3; ++i) Serve(OrderType::LimitLine);
    EXPECT_FALSE(Line().SayGoodbye(UINameConst::UIPopupLimitOrder)) << "the window is about to open by itself";
    Play("option logout", "option home");
    Run(3);
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupLimitOrder));
    ScheduleLine("first", 600);
    EXPECT_TRUE(Line().SayGoodbye(UINameConst::UIPopupLimitOrder));
    Run(5);
    UIManager::Instance().CloseWindow(UINameConst::UIPopupLimitOrder, CloseMode::Destroy);
    EXPECT_FALSE(Line().SayGoodbye(UINameConst::UIPopupLimitOrder)) << "once is enough";
}

TEST_F(OrderEventsTest, ARunThatWaitsForNewFilesHasNotSaidGoodbye) {
    ScheduleLine("first", 121);
    ASSERT_TRUE(Line().TryJoin());
    Serve(OrderType::LimitLine);
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupLimitOrder);
    Run(3);
    EventTrials::Schedule(
        Line(),
        {.id = "first", .end = 121 * Minute, .files = {"prefabs_activity_late_1_00000000000000000000000000000000.ab"}});
    Run(1);
    EXPECT_EQ(Line().GetJoinLeftTime(), 0);
    UIManager::Instance().CloseWindow(UINameConst::UIPopupLimitOrder, CloseMode::Destroy);
    ScheduleLine("first", 121);
    Play("clock +3600");
    Run(3);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupLimitOrder)) << "nobody says goodbye";
}

// An update has new files for the run, and the run may end before they have come.
TEST_F(OrderEventsTest, TheGoodbyeWaitsQuietlyOnADeviceWithoutItsFiles) {
    constexpr const char* bundle = "prefabs/activity/limitorderline.ab";
    ScheduleLine("first", 121);
    ASSERT_TRUE(Line().TryJoin());
    Serve(OrderType::LimitLine);
    Assets::Withhold({bundle});
    Assets::Forget(bundle);
    Play("clock +10000");
    EXPECT_FALSE(Line().SayGoodbye(UINameConst::UIPopupLimitOrder));
    Assets::Withhold({});
    Assets::Forget(bundle);
    EXPECT_TRUE(Line().SayGoodbye(UINameConst::UIPopupLimitOrder));
}

TEST_F(OrderEventsTest, AJoinThatFindsNoItemIsNotSpent) {
    Play("option level 10");
    ScheduleLine("first", 600);
    EXPECT_FALSE(Line().TryJoin());
    Play("option level 25");
    EXPECT_TRUE(Line().TryJoin());
    EXPECT_EQ(Line().GroupId(), 3);
}

TEST_F(OrderEventsTest, TheWeddingAsksForWhatTheLevelOfItsStartDemands) {
    auto& wedding = CrazeOrderModel::Instance();
    std::string stages, rows;
    for (int id = 1; id <= 5; ++id)
        stages +=
            Format(R"({0}{{"Id": {1}, "OrderNum": {1}, "RewardIds": [], "RewardNums": []}})", id > 1 ? "," : "", id);
    for (int id = 0; int level : {5, 10, 20})
        for (int stage = 1; stage <= 5; ++stage)
            rows += Format(
                R"({0}{{"Id": {1}, "Level": {2}, "Stage": {3}, "MinDifficulty": 2, "MaxDifficulty": 9, "Group": 1}})",
                rows.empty() ? "" : ",", ++id, level, stage);
    auto schedule = [&](const std::string& run, int64_t minutes) {
        EventTrials::Schedule(wedding, {.id = run,
                                        .end = minutes * Minute,
                                        .config = R"({"crazeordersetting": [{"Id": 1, "OpenTime": 60, "Group": 1}],
                                            "crazestageconfig": [)" +
                                                  stages + R"(], "crazeorderconfig": [)" + rows + "]}"});
    };
    schedule("short", 60);
    EXPECT_FALSE(wedding.TryJoin());
    for (auto [level, band] : {std::pair{9, 10}, {10, 10}, {12, 20}, {25, 20}}) {
        Play(Format("option level {0}", level));
        schedule(std::to_string(level), 61);
        EXPECT_TRUE(Open(OrderType::CrazeOrder).empty()) << "the last run's order must go";
        ASSERT_TRUE(wedding.TryJoin());
        EXPECT_EQ(wedding.CrazeOrder().groupId.Get(), band);
    }
    Serve(OrderType::CrazeOrder);
    EXPECT_FALSE(Open(OrderType::CrazeOrder).empty()) << "the second course brings no order";
    EXPECT_EQ(wedding.CrazeOrder().stage.Get(), 2);
    Play("clock +3601");
    Run(3);
    EXPECT_TRUE(IsOpen(UINameConst::UICrazeOrderMain)) << "nobody says goodbye";
}

TEST_F(OrderEventsTest, OneParcelIsOpenAtATimeAndAnUnopenedOneLeavesAfterADay) {
    auto& stray = ActivitySurpriseBoxModel::Instance();
    auto& parcels = SurpriseBoxModel::Instance();
    constexpr int strayParcel = 560001, keptParcel = 560101;
    EventTrials::Schedule(stray, {.end = 47 * 60 * Minute});
    stray.HandOut();
    EXPECT_TRUE(parcels.UseMergeItem(keptParcel, {}));
    EXPECT_FALSE(parcels.UseMergeItem(strayParcel, {}));
    Play("clock +1801");
    Run(0.6);
    EXPECT_TRUE(parcels.CanUseSurpriseBox(strayParcel));
    EXPECT_EQ(MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main), 1);

    APIManager::Instance().TrustDeviceClock(false);
    Play("clock +86400");
    Run(1.1);
    EXPECT_EQ(MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main), 1) << "the clock may be wrong";
    EXPECT_FALSE(parcels.CanUseSurpriseBox(strayParcel));
    APIManager::Instance().TrustDeviceClock();
    Run(1.1);
    EXPECT_EQ(MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main), 0);
}

TEST_F(OrderEventsTest, AParcelThatComesRightAfterDaysAwayWaitsItsWholeDay) {
    auto& stray = ActivitySurpriseBoxModel::Instance();
    const auto answer = [] { APIManager::Instance().SaveServerTime(static_cast<uint64_t>(Clock::DeviceMs())); };
    EventTrials::Schedule(stray, {.end = 96 * 60 * Minute});
    answer();
    Play("clock +172800");
    stray.HandOut();
    answer();
    Run(1);
    EXPECT_TRUE(SurpriseBoxModel::Instance().CanUseSurpriseBox(560001));
}

TEST_F(OrderEventsTest, AParcelPromisesNoMoreTimeThanItsRunHasLeft) {
    auto& stray = ActivitySurpriseBoxModel::Instance();
    EventTrials::Schedule(stray, {.end = 12 * Minute});
    ASSERT_TRUE(stray.CanShowJoinView());
    Play("expect texts has \"12 min\"");
}

TEST_F(OrderEventsTest, AnUnopenedParcelComesBackWithItsRun) {
    auto& stray = ActivitySurpriseBoxModel::Instance();
    auto parcels = [] { return MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main); };
    EventTrials::Schedule(stray, {.id = "same", .end = 60 * Minute});
    ASSERT_TRUE(stray.CanShowJoinView());
    Run(1);
    Play("clock +3601");
    Run(2);
    EXPECT_EQ(parcels(), 0);
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupSurpriseBoxStart)) << "it offers what is gone";
    EventTrials::Schedule(stray, {.id = "same", .end = 60 * Minute});
    Run(1.1);
    EXPECT_EQ(parcels(), 1);
}

TEST_F(OrderEventsTest, AnOrderOutlivesARunThatIsProlonged) {
    ScheduleHotOrder("first", 600);
    ASSERT_TRUE(Hot().TryJoin());
    Run(0.1);
    auto expectOrder = [order = Open(OrderType::LimitTime).at(0)](bool isThere) {
        EXPECT_EQ(BaseOrderController::Instance()->HaveOrder(order->id), isThere);
        EXPECT_EQ(std::ranges::count(BaseOrderManager::ServableOrders(), order), isThere);
    };
    expectOrder(true);
    ScheduleHotOrder("first", 0);
    Run(1.1);
    expectOrder(false);
    ScheduleHotOrder("first", 600);
    Run(1.1);
    expectOrder(true);
}

// The course ends with the fourth order in place of the sixth, which is the one that is open. The orders of the
// player's level stand in another band each time.
TEST_F(OrderEventsTest, TheOpenOrderOfTheWeddingEndsACourseThatHasBecomeShorter) {
    auto& wedding = CrazeOrderModel::Instance();
    auto schedule = [&](int ordersOfACourse) {
        std::string orders, stages;
        for (int stage = 1; stage <= 5; ++stage)
            orders += Format(
                R"({0}{{"Id": {1}, "Level": {2}, "Stage": {1}, "MinDifficulty": 2, "MaxDifficulty": 9, "Group": 1}})",
                stage > 1 ? "," : "", stage, 10 - ordersOfACourse);
        for (int id = 1; id <= 5; ++id)
            stages += Format(R"({0}{{"Id": {1}, "OrderNum": {2}, "RewardIds": [101], "RewardNums": [{3}]}})",
                             id > 1 ? "," : "", id, id * ordersOfACourse, id * 10 + ordersOfACourse);
        EventTrials::Schedule(wedding, {.end = 1000 * Minute + ordersOfACourse,
                                        .config = R"({
            "crazeordersetting": [{"Id": 1, "OpenTime": 60, "Group": 1}], "crazeorderconfig": [)" +
                                                  orders + R"(],
            "crazestageconfig": [)" + stages + "]}"});
    };
    schedule(3);
    ASSERT_TRUE(wedding.TryJoin());
    for (int served = 0; served < 3; ++served) Serve(OrderType::CrazeOrder);
    EXPECT_EQ(wedding.CrazeOrder().stage.Get(), 2);
    schedule(2);
    const int gems = Show("gems").As<int>();
    Serve(OrderType::CrazeOrder);
    EXPECT_EQ(Show("gems").As<int>(), gems + 22);
    EXPECT_EQ(wedding.CrazeOrder().stage.Get(), 3);

    Serve(OrderType::CrazeOrder);
    for (int start = 0; start < 2; ++start) schedule(1);
    EXPECT_FALSE(wedding.IsComplete()) << "the order that pays the last prize is still open";
    UIManager::Instance().OpenHomeWindow(UINameConst::UICrazeOrderMain);
    Run(3);
    const Node& courses = Find(UINameConst::UICrazeOrderMain, "Root/RewardGroup");
    EXPECT_TRUE(courses.Child("2/Finish").IsActive());
    EXPECT_FALSE(courses.Child("3/Finish").IsActive());
    UIManager::Instance().CloseAllWindows();
    Serve(OrderType::CrazeOrder);
    EXPECT_EQ(Show("gems").As<int>(), gems + 22 + 31 + 41 + 51) << "it ends three courses at once";
    EXPECT_TRUE(wedding.IsComplete());
}

TEST_F(OrderEventsTest, AChainGoesOnWhenItHasOtherOrders) {
    ScheduleLine("first", 600);
    ASSERT_TRUE(Line().TryJoin());
    Serve(OrderType::LimitLine);
    Run(2);
    Play("expect texts has 1/3");
    EventTrials::Schedule(Line(), {.id = "first", .end = 601 * Minute, .config = R"({"timeorderlinegroup": [
        {"Id": 1, "Level": 15, "OrderIds": [9011], "Group": 2}, {"Id": 2, "Level": 10, "OrderIds": [9014], "Group": 1},
        {"Id": 3, "Level": 20, "OrderIds": [9021, 9022, 9012, 9011], "RewardIds": [101], "RewardNums": [9], "Group": 1}],
      "timeorderlineconfig": [
        {"Id": 9021, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 30},
        {"Id": 9022, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 60},
        {"Id": 9011, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 30},
        {"Id": 9012, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 30},
        {"Id": 9013, "MinDifficulty": [2], "MaxDifficulty": [9], "OpenTime": 30},
        {"Id": 9014, "MinDifficulty": [0], "MaxDifficulty": [0], "OpenTime": 30}]})"});
    Run(2);
    Play("expect texts has 1/4");
    Play("expect texts has x9");
    const int gems = Show("gems").As<int>();
    Serve(OrderType::LimitLine);
    Serve(OrderType::LimitLine);
    EXPECT_EQ(Show("gems").As<int>(), gems);
    Serve(OrderType::LimitLine);
    EXPECT_EQ(Show("gems").As<int>(), gems + 9);
}

// The server's first sheets had a slip, and the mended ones come when the player has begun.
TEST_F(OrderEventsTest, AChainOfTheBuiltInSheetsGoesOnAsOneOfTheServers) {
    EventTrials::Schedule(Line(), {.id = "first", .end = 10'000 * Minute});
    ASSERT_TRUE(Line().TryJoin());
    EXPECT_EQ(Line().GroupId(), 1);
    Serve(OrderType::LimitLine);
    ScheduleLine("first", 10'001);
    EXPECT_EQ(Line().GetOrderProgress(), "1/3");
    const int gems = Show("gems").As<int>();
    for (int served = 0; served < 2; ++served) Serve(OrderType::LimitLine);
    EXPECT_EQ(Show("gems").As<int>(), gems + 7);
}

TEST_F(OrderEventsTest, AParcelThatWaitsOnTheBoardLeavesWithItsRun) {
    auto& stray = ActivitySurpriseBoxModel::Instance();
    constexpr int strayParcel = 560001, keptParcel = 560101;
    EventTrials::Schedule(stray, {.id = "first", .end = 10 * Minute});
    stray.HandOut();
    ASSERT_TRUE(SurpriseBoxModel::Instance().UseMergeItem(keptParcel, {}));
    const int cell =
        BoardRules::TakeReward(MergeManager::Instance().GetRewardItem(0, MergeBoardEnum::Main), 0, {}).cell;
    ASSERT_EQ(MergeManager::Instance().GetBoardItem(cell, MergeBoardEnum::Main)->id, strayParcel);
    Play("clock +601");
    Run(1.1);
    EXPECT_FALSE(MergeManager::Instance().IsBoardItemExist(cell, MergeBoardEnum::Main));
}

// At first slot 2 names a box that has no row. In the other sheets the parcel is an apple.
TEST_F(OrderEventsTest, AParcelThatBringsNothingIsRefused) {
    auto& stray = ActivitySurpriseBoxModel::Instance();
    auto schedule = [&](int parcel, int box) {
        EventTrials::Schedule(stray, {.id = Format("{0}-{1}", parcel, box),
                                      .config = Format(R"({{
            "activitysurpriseboxsetting": [
                {{"Id": 1, "ActivityTime": 30, "MergeId": {0}, "InTemporaryBagTime": 60, "RewardLevel": 20}}],
            "activitysurpriseboxslot": [{{"Id": 2, "ItemBoxId": {1}}}],
            "activitysurpriseboxreward": [
                {{"Id": 8, "RewardId": [101], "UnderLimit": [0], "MaxLimit": [2], "Weighttype": 0}}]}})",
                                                       parcel, box)});
    };
    schedule(560001, 8);
    stray.HandOut();
    ASSERT_TRUE(SurpriseBoxModel::Instance().UseMergeItem(560001, {}));
    EXPECT_EQ(SurpriseBoxModel::Instance().GetItemBoxId(SlotType{1}), SurpriseBoxKind::NoBox);
    EXPECT_EQ(SurpriseBoxModel::Instance().GetItemBoxId(SlotType{2}), 8);
    for (auto [parcel, box] : {std::pair{560001, 7}, {11002, 8}}) {
        schedule(parcel, box);
        EXPECT_EQ(stray.Storage().mergeId.Get(), 560001) << "the built-in sheet stands in";
        EXPECT_NE(stray.GetItemBoxId(SlotType{1}), SurpriseBoxKind::NoBox);
    }
}

TEST_F(OrderEventsTest, TheScheduleTellsTheBoardWhenDollsMayMove) {
    EXPECT_FALSE(DollEvent::Get().IsOpen());
    EventTrials::Schedule(*EventTrials::Find("dolls").model, {.end = 60});
    EXPECT_TRUE(DollEvent::Get().IsOpen());
    Play("clock +61");
    EXPECT_FALSE(DollEvent::Get().IsOpen());
}

}
