#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "events/kit/EventTrial.h"
#include "events/racing/order/OrderRacingConfigManager.h"
#include "events/racing/order/OrderRacingModel.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/scene/Node.h"
#include "protocol/activity.pb.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

class OrderRacingTest : public GameTest {
protected:
    static OrderRacingModel& Race() { return OrderRacingModel::Instance(); }

    // Two stages of ten minutes with targets of 2 and 3 orders. Two of four robots pass the first one. `more` are
    // fields that replace those of round 1.
    void StartWith(const std::string& more = "") {
        StartGame();
        EventTrials::RaiseLevelFor(Race());
        Schedule(more);
    }
    static void Schedule(const std::string& more) {
        auto round = [](int id, int stage, const std::string& more) {
            return Format(R"("Id": {0}, "GroupId": 1, "Stage": {1}, "Order": 1, "PlayerCount": 5, "Collect": [2, 3],
                              "TimeLimit": [600, 600], "RobotWinMin": [2, 1], "RobotWinMax": [2, 2],
                              "RewardId": [101], "RewardNum": [25]{2})",
                          id, stage, more);
        };
        EventTrials::Schedule(
            Race(), {.config = R"({"orderracingglobal": [{"Id": 1, "OpenCycle": true}], "orderracingreward": [{)" +
                               round(1, 1, more) + "}, {" + round(2, 2, "") + "}]}"});
    }
    static void ServeOrders(int count) {
        for (int i = 0; i < count; ++i) EventEnum::CompleteOrder.Raise();
    }
    static void Cross() {
        Race().JoinOrInitRacing();
        ServeOrders(2);
        Race().AutoNextProgress();
        ServeOrders(1);
    }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
};

TEST_F(OrderRacingTest, WhoeverCrossesSharesThePrizeAndGoesOn) {
    StartWith();
    ServeOrders(1);  // The first join forgets what came before.
    Race().JoinOrInitRacing();
    EXPECT_EQ(Race().Storage().lastCompleteList.Copy(), (std::vector{1, 2, 3, 4}));
    ServeOrders(2);  // No time runs until the hop has been shown.
    Play("clock +700");
    Race().CalRacingEnd();
    const std::vector<int> arrived = Race().Storage().completeList.Copy();
    Race().AutoNextProgress();
    EXPECT_EQ(Race().Storage().lastCompleteList.Copy(), arrived);
    EXPECT_EQ(arrived.size(), 2u);
    EXPECT_EQ(Race().GetProgressEndTimeString(), "00:10:00");
    ServeOrders(1);

    int gems = Gems();
    auto result = Race().TakeResult();
    EXPECT_FALSE(Race().TakeResult());
    EXPECT_EQ(Gems() - gems, 13);  // half of 25, rounded up
    EXPECT_EQ(result->partners.size(), 1u);
    EXPECT_EQ(Race().Storage().playerList.Count(), 1u);
    Race().JoinOrInitRacing();
    EXPECT_EQ(Race().CurRacing()->Id, 2);
    EXPECT_EQ(Race().Storage().runRounds, 2);
    EXPECT_FALSE(Race().IsAllDone());
}

// Whoever serves three ready orders at once crosses two stones, one right after the other.
TEST_F(OrderRacingTest, OrdersServedBeforeAHopIsShownCountForTheNextStone) {
    StartWith();
    Race().JoinOrInitRacing();
    ServeOrders(3);
    EXPECT_FALSE(Race().HasResultWaiting());
    Race().TryOpenMain();
    Play(Format("until window {0} 6", UINameConst::UIOrderRacingOpenBox));
    EXPECT_EQ(Race().Me()->curScore, 3);
}

TEST_F(OrderRacingTest, WhoeverHasServedAllOrdersIsPaidThoughTheRunEndsBeforeTheHopsAreShown) {
    StartWith();
    const int gems = Gems();
    Race().JoinOrInitRacing();
    ServeOrders(3);
    Race().SetTempEndTime(0);
    Play("run 2");
    EXPECT_EQ(Gems(), gems + 13);
}

TEST_F(OrderRacingTest, ARoundIsStillOpenWhenItsRunIsProlonged) {
    StartWith();
    Race().JoinOrInitRacing();
    Play("clock +300");
    Race().SetTempEndTime(0);
    Play("clock +3600", "run 2");
    Schedule("");
    EXPECT_NEAR(Race().GetProgressEndTime(), 0.5, 0.01);
    ServeOrders(2);  // The hop has not been shown when the run ends once more.
    Race().SetTempEndTime(0);
    Play("run 2");
    Schedule("");
    Race().AutoNextProgress();
    ServeOrders(1);
    EXPECT_TRUE(Race().TakeResult()->isWon);
}

TEST_F(OrderRacingTest, ALostRoundIsRunAgain) {
    StartWith();
    Race().JoinOrInitRacing();
    ServeOrders(2);
    Race().AutoNextProgress();
    const int gems = Gems();
    Play("clock +601", "run 1");
    ServeOrders(5);
    EXPECT_TRUE(IsOpen(UINameConst::UIOrderRacingMain));  // it tells the result by itself
    EXPECT_FALSE(Race().HasResultWaiting());
    EXPECT_EQ(Gems(), gems);
    Race().JoinOrInitRacing();
    EXPECT_EQ(Race().CurRacing()->Id, 1);
    EXPECT_EQ(Race().Storage().runRounds, 1);
    EXPECT_EQ(Race().Storage().curProgressIndex, 0);
    EXPECT_EQ(Race().Storage().playerList.Count(), 5u);
}

TEST_F(OrderRacingTest, ARoundThatIsKilledInItsEndingPaysOnce) {
    StartWith();
    int gems = Gems();
    Cross();
    Race().TryOpenMain();
    Play("run 2", "back");
    EXPECT_TRUE(IsOpen(UINameConst::UIOrderRacingMain));
    QuitGame();
    StartGame();
    Play("run 5");
    EXPECT_EQ(Gems(), gems + 13);
    EXPECT_TRUE(Race().CanJoin());
}

// The run's settling must not pass for an ending that is being told.
TEST_F(OrderRacingTest, ThePondClosesWhenTheRunEndsDuringAHop) {
    StartWith();
    Race().JoinOrInitRacing();
    ServeOrders(2);
    Race().TryOpenMain();
    Play("run 1", "back");
    EXPECT_TRUE(IsOpen(UINameConst::UIOrderRacingMain));
    Play("clock +200000");
    Race().UpdateActivityState();
    Play("run 8");
    EXPECT_FALSE(IsOpen(UINameConst::UIOrderRacingMain));
}

// The player was away while the stage and the whole run went by.
TEST_F(OrderRacingTest, NoRobotsStayInTheSaveOfAnEndedRun) {
    StartWith();
    Race().JoinOrInitRacing();
    ServeOrders(2);
    Play("clock +300000");
    QuitGame();
    StartGame();
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Race().Storage().playerList.Count(), 1u);
    EXPECT_FALSE(Race().TakeResult());
}

TEST_F(OrderRacingTest, MoreRobotsPassThanThereAreOnlyIfTheSheetIsSilly) {
    StartWith(R"(, "RobotWinMin": [9, 9], "RobotWinMax": [9, 9])");
    Race().JoinOrInitRacing();
    EXPECT_EQ(Race().Storage().completeList.Count(), 4u);
}

// The frogs end on the lily pad, however many stones there are.
TEST_F(OrderRacingTest, ThePondHasAStoneForEachStage) {
    const std::pair<const char*, std::vector<int>> rounds[] = {
        {"1", {3, 4}}, {"1, 2, 3, 4", {0, 1, 2, 3, 4}}, {"1, 2, 3, 4, 5, 6, 7", {0, 1, 2, 3, 4, 5, 6, 7}}};
    StartWith();
    for (const auto& [list, shown] : rounds) {
        Run(0.1);
        Schedule(Format(R"(, "TimeLimit": [{0}], "Collect": [{0}], "RobotWinMin": [{0}], "RobotWinMax": [{0}])", list));
        Race().DebugReset();
        Race().JoinOrInitRacing();
        Race().TryOpenMain();
        const Node& pond = Find(UINameConst::UIOrderRacingMain, "Root/Content/MiddleGroup");
        std::vector<int> found;
        for (int i = 0; i < 8; ++i)
            if (pond.Child(Format("Level{0}", i)).IsActive()) found.push_back(i);
        EXPECT_EQ(found, shown);
        UIManager::Instance().CloseWindow(UINameConst::UIOrderRacingMain, CloseMode::Destroy);
    }
}

TEST_F(OrderRacingTest, NewSheetsWithFewerStonesEndARoundUnderWay) {
    StartWith();
    Race().JoinOrInitRacing();
    ServeOrders(2);
    Race().AutoNextProgress();
    EXPECT_EQ(Race().OrdersToNextStone(), 1);
    Run(0.1);
    Schedule(R"(, "TimeLimit": [600])");
    Race().TryOpenMain();
    Play(Format("until window {0} 12", UINameConst::UIOrderRacingOpenBox));
}

TEST_F(OrderRacingTest, NewSheetsThatAskForFewerOrdersLetThePlayerHopOn) {
    StartWith();
    Race().JoinOrInitRacing();
    ServeOrders(1);
    Run(0.1);
    Schedule(R"(, "Collect": [1, 3])");
    Race().TryOpenMain();
    Play("until order-race stage = 1 12");
}

TEST_F(OrderRacingTest, PacksOfCardsAreSharedAsEnergyWithoutAnAlbum) {
    StartWith();
    Race().JoinOrInitRacing();
    Run(0.1);
    Schedule(R"(, "RewardId": [911], "RewardNum": [4])");
    Race().TryOpenMain();
    Play("run 0.5", R"(expect texts has "40")");
    ServeOrders(2);
    Race().AutoNextProgress();
    ServeOrders(1);
    EXPECT_EQ(Race().TakeResult()->share, (ResData{UserData::Energy, 20}));
}

// The lesson of the start window has no target that would vanish with it.
TEST_F(OrderRacingTest, TheEndOfTheRunAlsoEndsTheLesson) {
    StartWith();
    EventTrials::ForgetGuideSteps({3001, 3002});
    Race().TryOpenMain();
    Play("until guide = 3001", "option SeOrderRacingEndTime", "run 13", "expect guide = 0");
}

TEST_F(OrderRacingTest, WhoeverIsStillOnAStoneAtTheEndIsToldGoodbyeOnce) {
    StartWith();
    Race().JoinOrInitRacing();
    Play("option SeOrderRacingEndTime", Format("until window {0} 15", UINameConst::UIOrderRacingEnd), "run 1", "back",
         "run 4");
    EXPECT_FALSE(IsOpen(UINameConst::UIOrderRacingEnd));
}

TEST_F(OrderRacingTest, ATextWithARoundThatHasShortListsIsRefused) {
    StartWith(R"(, "Collect": [2])");
    EXPECT_FALSE(Config::OrderRacingConfigManager::Instance().ConfigFromRemote);
}

}
