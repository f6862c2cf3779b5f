#include "GameTest.h"
#include "events/errands/harvest_list/CoinCollectModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "protocol/activity.pb.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

class HarvestListTest : public GameTest {
protected:
    static CoinCollectModel& List() { return CoinCollectModel::Instance(); }
    static int Owned(int id) { return UserData::Instance().GetRes(id); }

    // 100 coins earn 50 coins, 150 coins earn 7 gems, 20 gems spent earn 3 energy; the whole list earns 9 gems.
    void Begin() {
        StartGame();
        EventTrials::RaiseLevelFor(List());
        EventTrials::Schedule(List(), {.config = R"({"preheatconfig": [{"Id": 1, "PreheatTime": 1}],
            "lastrewardconfig": [{"Id": 1, "RewardId": [101], "RewardNum": [9]}], "coincollecttaskconfig": [
            {"Id": 1, "CollectType": -3, "TargetType": 2, "CollectCount": 100, "RewardId": [102], "RewardNum": [50]},
            {"Id": 2, "CollectType": 102, "TargetType": 0, "CollectCount": 150, "RewardId": [101], "RewardNum": [7]},
            {"Id": 3, "CollectType": 101, "TargetType": 1, "CollectCount": 20, "RewardId": [201], "RewardNum": [3]}]})"});
        Play("option gems 20", "option coins 0", "option energy 1000");
    }
};

TEST_F(HarvestListTest, TheCoinsOfALineCountForTheNextAndTheLastPrizeSurvivesARestart) {
    Begin();
    constexpr int64_t previewLength = 3'600'000;
    EXPECT_EQ(List().Storage().startActivityTime, static_cast<int64_t>(List().StartTime) + previewLength);
    UserData::Instance().AddRes(UserData::Coin, 99, {});
    Run(0.1);
    EXPECT_EQ(List().Level(), 0);
    UserData::Instance().AddRes(UserData::Coin, 1, {});
    EXPECT_EQ(Owned(UserData::Coin), 150);
    Run(0.1);
    EXPECT_EQ(List().Level(), 2);
    EXPECT_EQ(Owned(UserData::Diamond), 27);

    UserData::Instance().ConsumeRes(UserData::Diamond, 20, {});
    Run(0.1);
    EXPECT_TRUE(List().CanCollect());
    EXPECT_EQ(Owned(UserData::Energy), 1003);
    EXPECT_EQ(Owned(UserData::Diamond), 7);

    Play("clock +300000");
    RestartGame();
    for (int answers = 0; answers < 2; ++answers) ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Owned(UserData::Diamond), 16);
    EXPECT_EQ(Owned(UserData::Energy), 1003);
}

// Each of so many lines asks for another 100 coins; the whole list earns 9 gems.
std::string Lines(int count) {
    std::string lines;
    for (int i = 1; i <= count; ++i)
        lines += Format(R"({2}{{"Id": {0}, "CollectType": -3, "TargetType": 2, "CollectCount": {1}, "RewardId": [201],
                           "RewardNum": [1]}})",
                        i, 100 * i, i > 1 ? "," : "");
    return R"({"preheatconfig": [], "lastrewardconfig": [{"Id": 1, "RewardId": [101], "RewardNum": [9]}],
               "coincollecttaskconfig": [)" +
           lines + "]}";
}

TEST_F(HarvestListTest, AShorterListOfTheNextRunPaysNothingForTheLastOne) {
    StartGame();
    EventTrials::RaiseLevelFor(List());
    EventTrials::Schedule(List(), {.id = "last", .config = Lines(3)});
    Play("option gems 0");
    UserData::Instance().AddRes(UserData::Coin, 250, {});
    EventTrials::Schedule(List(), {.id = "next", .config = Lines(2)});
    Run(2);
    EXPECT_EQ(Owned(UserData::Diamond), 0);
}

TEST_F(HarvestListTest, ALineThatAnotherTextCompletesWaitsForTheFinger) {
    Begin();
    GoToBoard();
    UserData::Instance().AddRes(UserData::Coin, 50, {});
    Play("option cell 30=11001", "hold cell 30 31");
    EventTrials::Schedule(List(), {.end = 3600, .config = R"({"preheatconfig": [{"Id": 1, "PreheatTime": 1}],
        "lastrewardconfig": [{"Id": 1, "RewardId": [101], "RewardNum": [9]}], "coincollecttaskconfig": [
        {"Id": 1, "CollectType": -3, "TargetType": 2, "CollectCount": 40, "RewardId": [201], "RewardNum": [1]},
        {"Id": 2, "CollectType": 102, "TargetType": 0, "CollectCount": 150, "RewardId": [101], "RewardNum": [7]},
        {"Id": 3, "CollectType": 101, "TargetType": 1, "CollectCount": 20, "RewardId": [201], "RewardNum": [3]}]})"});
    auto isTold = [] { return UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICoinCollectTaskCompleted); };
    for (int half = 0; half < 4; ++half) {
        Run(0.5);
        EXPECT_FALSE(isTold());
    }
    EXPECT_EQ(Owned(UserData::Energy), 1001);
    Play("release", "run 1.5");
    EXPECT_TRUE(isTold());
}

TEST_F(HarvestListTest, TheWindowThatComesForTheLastPrizePaysIt) {
    StartGame();
    EventTrials::RaiseLevelFor(List());
    EventTrials::Schedule(List(), {.config = Lines(1)});
    Play("option gems 0");
    UserData::Instance().AddRes(UserData::Coin, 100, {});
    Run(5);
    ASSERT_TRUE(List().CanShowMainPopup());
    Play("run 1", "tap Activity/CoinCollect/UICoinCollectMain Root/Button", "run 1");
    EXPECT_EQ(Owned(UserData::Diamond), 9);
    EXPECT_TRUE(List().IsOver());
}

TEST_F(HarvestListTest, ALineThatIsAddedCountsUntilTheLastPrizeIsCollected) {
    StartGame();
    EventTrials::RaiseLevelFor(List());
    auto schedule = [](int64_t end, int lines) { EventTrials::Schedule(List(), {.end = end, .config = Lines(lines)}); };
    auto earn = [this](int coins) {
        UserData::Instance().AddRes(UserData::Coin, coins, {});
        Run(5);  // new sheets wait until the notice has gone
    };
    schedule(3600, 1);
    Play("option energy 1000");
    for (int coins : {100, 200}) earn(coins);
    schedule(3601, 2);
    EXPECT_EQ(List().Level(), 2) << "what was earned while the prize waited is lost";

    List().CollectFinalReward();
    schedule(3602, 3);
    ASSERT_EQ(CoinCollectModel::MaxLevel(), 3);
    earn(100);
    EXPECT_EQ(List().Level(), 2) << "the list is over";
    EXPECT_EQ(Owned(UserData::Energy), 1002);
}

}
