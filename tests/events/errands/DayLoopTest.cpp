#include "GameTest.h"
#include "events/errands/post_round/DayLoopModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/orders/strip/OrderBadge.h"
#include "platform/core/Format.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class DayLoopTest : public GameTest {
protected:
    static DayLoopModel& Round() { return DayLoopModel::Instance(); }
    static int Coins() { return UserData::Instance().GetRes(UserData::Coin); }

    // Gates at 100, 200 and 300 letters pay 1, 10 and 100 coins.
    void Begin() {
        StartGame();
        EventTrials::RaiseLevelFor(Round());
        EventTrials::Schedule(Round(), {.config = R"({"dayloopsetting": [{"Id": 1, "OpenTime": 60}],
            "dayloopitem": [], "daylooporder": [],
            "dayloopdiamond": [{"Id": 1, "ConsumeArray": [0, 100], "Coefficient": 1},
                               {"Id": 2, "ConsumeArray": [101, 500], "Coefficient": 1.5}],
            "dayloopreward": [
                {"Id": 1, "GroupId": 1, "RewardType": 1, "TargetScore": 100, "RewardIds": [102], "RewardNums": [1]},
                {"Id": 2, "GroupId": 1, "RewardType": 1, "TargetScore": 200, "RewardIds": [102], "RewardNums": [10]},
                {"Id": 3, "GroupId": 1, "RewardType": 2, "TargetScore": 300, "RewardIds": [102], "RewardNums": [100]}]})"});
        Play("option coins 0", "option gems 1000");
    }
};

TEST_F(DayLoopTest, GemsBringLettersByHowManyHaveBeenSpent) {
    Begin();
    UserData::Instance().ConsumeRes(UserData::Diamond, 60, {});
    EXPECT_EQ(Round().GetTotoalScore(), 0) << "the player has not joined";
    Round().Join();
    UserData::Instance().ConsumeRes(UserData::Diamond, 60, {});
    EXPECT_EQ(Round().GetTotoalScore(), 60);
    UserData::Instance().ConsumeRes(UserData::Diamond, 61, {});
    EXPECT_EQ(Round().GetTotoalScore(), 60 + 91);
    UserData::Instance().ConsumeRes(UserData::Diamond, 500, {});
    EXPECT_EQ(Round().GetTotoalScore(), 60 + 91);
}

TEST_F(DayLoopTest, WhoJoinedLateGetsTheirWholeHourWhenTheRunIsProlonged) {
    Begin();
    const auto minutesLeft = [] { return (Round().PhaseTimeLeft() + 30'000) / 60'000; };
    EventTrials::Schedule(Round(), {.end = 600});
    Round().Join();
    EXPECT_EQ(minutesLeft(), 10);
    EventTrials::Schedule(Round(), {.end = 7200});
    EXPECT_EQ(minutesLeft(), 60);
}

TEST_F(DayLoopTest, EveryGateThatIsReachedPaysOnceAndTheLastOneEndsTheRound) {
    Begin();
    Round().Join();
    UserData::Instance().AddRes(UserData::DayLoop, 250, {});
    EXPECT_EQ(Round().CountReached(), 2);
    EXPECT_EQ(Round().PayReached().size(), 2u);
    EXPECT_EQ(Round().PayReached().size(), 0u);
    EXPECT_EQ(Coins(), 11);
    UserData::Instance().AddRes(UserData::DayLoop, 50, {});
    Round().PayReached();
    EXPECT_EQ(Coins(), 111);
    EXPECT_FALSE(Round().CanAddScore());
}

TEST_F(DayLoopTest, OrdersShowTheLettersOfAnotherText) {
    auto schedule = [](int64_t end, int coinsForOne) {
        EventTrials::Schedule(Round(), {.end = end,
                                        .config = Format(R"({{"dayloopsetting": [{{"Id": 1, "OpenTime": 60}}],
            "daylooporder": [{{"Id": 1, "Coefficient": {0}}}], "dayloopitem": [], "dayloopdiamond": [], "dayloopreward": [
            {{"Id": 1, "GroupId": 1, "RewardType": 2, "TargetScore": 9, "RewardIds": [102], "RewardNums": [1]}}]}})",
                                                         coinsForOne)});
    };
    GoToBoard();
    EventTrials::RaiseLevelFor(Round());
    schedule(7200, 1);
    Round().Join();
    Run(1.1);
    const BaseOrderArea& card = *BaseOrderController::Instance()->GetOrderAreaByIndex(0);
    const auto letters = [&] { return static_cast<OrderValueBadge*>(card.Badge(OrderBadgeKind::DayLoop))->Value(); };
    EXPECT_EQ(letters(), 5);
    schedule(7201, 5);
    Run(1.1);
    EXPECT_EQ(letters(), 1);
}

TEST_F(DayLoopTest, ATextWithoutThePlayersGroupHidesTheRoundUntilOneKnowsItAgain) {
    auto schedule = [](int64_t end, int group) {
        EventTrials::Schedule(Round(), {.end = end,
                                        .config = Format(R"({{"dayloopsetting": [{{"Id": 1, "OpenTime": 60}}],
            "daylooporder": [], "dayloopitem": [], "dayloopdiamond": [], "dayloopreward": [
            {{"Id": 1, "GroupId": {0}, "RewardType": 2, "TargetScore": 9, "RewardIds": [102], "RewardNums": [1]}}]}})",
                                                         group)});
    };
    StartGame();
    EventTrials::RaiseLevelFor(Round());
    schedule(7200, 1);
    Round().Join();
    schedule(7201, 2);
    EXPECT_FALSE(Round().CanAddScore());
    schedule(7202, 1);
    EXPECT_TRUE(Round().CanAddScore());
}

TEST_F(DayLoopTest, AGatePaysWhatIsKnownOfItsPrize) {
    Begin();
    EventTrials::Schedule(Round(), {.id = "next", .config = R"({"dayloopsetting": [{"Id": 1, "OpenTime": 60}],
        "dayloopitem": [], "daylooporder": [], "dayloopdiamond": [], "dayloopreward": [{"Id": 1, "GroupId": 1,
            "RewardType": 2, "TargetScore": 100, "RewardIds": [999999, 102], "RewardNums": [1, 10]}]})"});
    Round().Join();
    UserData::Instance().AddRes(UserData::DayLoop, 100, {});
    EXPECT_EQ(Round().Track().Steps().front().rewards, (ResList{{102, 10}}));
    Round().PayReached();
    EXPECT_EQ(Coins(), 10);
}

TEST_F(DayLoopTest, TheLastOfManyGatesCanBeSeenWhole) {
    Begin();
    std::string gates;
    for (int i = 1; i <= 8; ++i)
        gates += Format(R"({0}{{"Id": {1}, "GroupId": 1, "RewardType": {2}, "TargetScore": {1}, "RewardIds": [11104],)"
                        R"("RewardNums": [1]}})",
                        i > 1 ? "," : "", i, i < 8 ? 1 : 2);
    EventTrials::Schedule(Round(), {.id = "next",
                                    .config = R"({"dayloopsetting": [{"Id": 1, "OpenTime": 60}],
        "dayloopitem": [], "daylooporder": [], "dayloopdiamond": [], "dayloopreward": [)" +
                                              gates + "]}"});
    Round().Join();
    UserData::Instance().AddRes(UserData::DayLoop, 7, {});
    Play(
        "option ShowDayLoop", "run 10",
        R"(until node Activity/DayLoop/UIDayloopMain "Root/RewardGroup/Scroll View/Content/Last/Rewards/Item1/TipsBtn" 1)");
}

// New sheets have moved three gates behind Lila, who need not ride for them.
TEST_F(DayLoopTest, GatesThatHaveComeNearerShowTheirPrizesInOneWindow) {
    Begin();
    Round().Join();
    UserData::Instance().AddRes(UserData::DayLoop, 90, {});
    Play("option ShowDayLoop", "run 3", "back", "run 1");
    EventTrials::Schedule(Round(), {.end = 7200, .config = R"({"dayloopsetting": [{"Id": 1, "OpenTime": 60}],
        "dayloopitem": [], "daylooporder": [], "dayloopdiamond": [
            {"Id": 1, "ConsumeArray": [0, 100], "Coefficient": 1}, {"Id": 2, "ConsumeArray": [101, 500], "Coefficient": 1}], "dayloopreward": [
            {"Id": 1, "GroupId": 1, "RewardType": 1, "TargetScore": 10, "RewardIds": [102], "RewardNums": [1000]},
            {"Id": 2, "GroupId": 1, "RewardType": 1, "TargetScore": 20, "RewardIds": [101], "RewardNums": [500]},
            {"Id": 3, "GroupId": 1, "RewardType": 1, "TargetScore": 30, "RewardIds": [201], "RewardNums": [600]},
            {"Id": 4, "GroupId": 1, "RewardType": 2, "TargetScore": 300, "RewardIds": [102], "RewardNums": [1]}]})"});
    Play("option ShowDayLoop", "until window Home/UIPopupReward", "run 1", "tap Home/UIPopupReward Root/getRward",
         "run 3");
    EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupReward));
}

TEST_F(DayLoopTest, WhatTheNextRunAsksForPaysNothingInTheLastOne) {
    Begin();
    Round().Join();
    UserData::Instance().AddRes(UserData::DayLoop, 250, {});
    Round().PayReached();
    EXPECT_EQ(Coins(), 11);
    EventTrials::Schedule(Round(), {.id = "next", .config = R"({"dayloopsetting": [{"Id": 1, "OpenTime": 60}],
        "dayloopitem": [], "daylooporder": [], "dayloopdiamond": [], "dayloopreward": [
            {"Id": 3, "GroupId": 1, "RewardType": 2, "TargetScore": 240, "RewardIds": [102], "RewardNums": [100]}]})"});
    Run(3);
    EXPECT_EQ(Coins(), 11);
}

}
