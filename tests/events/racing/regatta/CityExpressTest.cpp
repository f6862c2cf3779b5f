#include <set>
#include <string>
#include <utility>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/racing/regatta/CityExpressBoat.h"
#include "events/racing/regatta/CityExpressConfigManager.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "protocol/activity.pb.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

constexpr int64_t minute = 60'000, start = 1'000'000;

// A race to 100 pennants. Each robot has a type, a speed, an interval and a limit.
struct Robot {
    int type;
    float speed;
    int interval;
    float limit;
};
void Fill(StorageCityExpressRound& round, const std::vector<Robot>& robots) {
    round.isStart = true;
    round.startTime = start;
    round.endTime = start + 1000 * minute;
    round.maxScore = 100;
    for (const Robot& row : robots) {
        auto robot = std::make_shared<StorageCityExpressRobot>();
        robot->robotType = row.type;
        robot->scoreGrowSpeed = row.speed;
        robot->addScoreMinInterval = row.interval;
        robot->scoreLimit = row.limit;
        round.robotList.Add(robot);
    }
}

TEST(CityExpressPlayerSortControllerTest, ARobotGainsInStepsAndStaysBehindThePlayerIfItIsTied) {
    StorageCityExpressRound round;
    Fill(round, {{1, 2, 5, 1}, {2, 50, 0, 0.8f}});
    round.score = 50;
    const std::pair<double, int> shown[] = {{2.9, 0}, {3, 6}, {5.5, 6}, {6, 12}, {49.9, 99}, {50, 100}};
    for (auto [minutes, score] : shown) {
        CityExpressPlayerSortController(round).UpdateAll(start + static_cast<int64_t>(minutes * minute));
        EXPECT_EQ(round.robotList[0]->score, score) << minutes;
        EXPECT_EQ(round.robotList[1]->score, 40);
    }
}

TEST(CityExpressPlayerSortControllerTest, AtTheTargetTheEarlierOneIsAhead) {
    StorageCityExpressRound round;
    Fill(round, {{1, 2, 5, 1}, {2, 9, 0, 1}});
    EXPECT_EQ(CityExpressPlayerSortController(round).MyRank(), 1);  // at no score
    round.score = 100;
    CityExpressPlayerSortController(round).UpdateAll(start + 70 * minute);  // The first has needed 50 minutes.
    for (auto [minutes, rank] : {std::pair{49, 1}, {60, 2}}) {
        round.scoreUpdateTime = static_cast<uint64_t>(start + minutes * minute);
        EXPECT_EQ(CityExpressPlayerSortController(round).MyRank(), rank);
    }
}

// Older saves keep the boats of a finished race, but not the player's place.
TEST(CityExpressPlayerSortControllerTest, ThePlaceOfAFinishedRaceFollowsFromItsBoats) {
    StorageCityExpressRound round;
    Fill(round, {{1, 2, 5, 1}, {1, 9, 0, 1}});
    round.score = 100;
    round.scoreUpdateTime = start + 20 * minute;
    CityExpressPlayerSortController(round).UpdateAll(start + 900 * minute);
    EXPECT_EQ(CityExpressPlayerSortController(round).MyRank(), 2);
}

class CityExpressTest : public GameTest {
protected:
    static CityExpressModel& Race() { return CityExpressModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static void EarnCoins(int count) { UserData::Instance().AddRes(UserData::Coin, count, {}); }

    // One race to 100 against two boats that need 10 and 20 minutes. The places bring 5, 3 and 1 gems.
    void Start() {
        StartGame();
        EventTrials::RaiseLevelFor(Race());
        Schedule(100);
        ASSERT_TRUE(Config::CityExpressConfigManager::Instance().ConfigFromRemote);
        Play("run 1.5");
    }
    static void Schedule(int target, int races = 1, const char* prizes = "1, 2, 3") {
        std::string rounds;
        for (int id = 1; id <= races; ++id)
            rounds +=
                Format(R"({0}{{"Id": {1}, "MaxScore": {2}, "RobotConfigId": [1, 2, 77], "RewardConfigId": [{3}]}})",
                       id > 1 ? "," : "", id, target, prizes);
        EventTrials::Schedule(Race(), {.config = R"({"cityexpresspreheatconfig": [{"Id": 1, "PreheatTime": 4}],
            "cityexpressroundconfig": [)" + rounds +
                                                 R"(],
            "cityexpressrewardconfig": [{"Id": 1, "RewardId": [101], "RewardNum": [5]},
                {"Id": 2, "RewardId": [101], "RewardNum": [3]}, {"Id": 3, "RewardId": [101], "RewardNum": [1]}],
            "cityexpressrobotconfig": [
                {"Id": 1, "RobotType": 1, "ScoreGrowSpeed": 10, "AddScoreMinInterval": 0, "ScoreLimit": 1},
                {"Id": 2, "RobotType": 1, "ScoreGrowSpeed": 5, "AddScoreMinInterval": 0, "ScoreLimit": 1}],
            "cityexpressrobotnameconfig": [{"Id": 1, "Name": "Pearl"}, {"Id": 2, "Name": "Kite"},
                {"Id": 3, "Name": "Wren"}]})"});
    }
};

TEST_F(CityExpressTest, OnlyCoinsOfAStartedRaceCountAndThePlaceIsFinal) {
    Start();
    EarnCoins(60);
    Race().StartRound();
    EarnCoins(60);
    EXPECT_EQ(Race().GetStar(), 60);
    EXPECT_EQ(Race().CurRound()->robotList.Count(), 2u);
    Play("clock +900");
    EarnCoins(70);
    EXPECT_EQ(Race().GetStar(), 100);
    EXPECT_EQ(Race().MyRank(), 2);
    Play("clock +900");
    EarnCoins(70);

    int gems = Gems();
    EXPECT_EQ(Race().CollectRound()->rank, 2);
    EXPECT_FALSE(Race().CollectRound());
    EXPECT_EQ(Gems(), gems + 3);
    EXPECT_TRUE(Race().IsAllDone());
    EXPECT_TRUE(Race().CurRound()->robotList.IsEmpty());
}

TEST_F(CityExpressTest, NoTwoBoatsOfARaceShareAName) {
    constexpr int races = 5;
    constexpr size_t boats = 8;
    StartGame();
    EventTrials::RaiseLevelFor(Race());
    std::string rounds, names;
    for (int id = 1; id <= races; ++id)
        rounds += Format(R"({0}{{"Id": {1}, "MaxScore": 1, "RobotConfigId": [1,1,1,1,1,1,1,1], "RewardConfigId": []}})",
                         id > 1 ? "," : "", id);
    for (size_t id = 1; id <= boats + 1; ++id)
        names += Format(R"({0}{{"Id": {1}, "Name": "Boat {1}"}})", id > 1 ? "," : "", id);
    EventTrials::Schedule(Race(), {.config = R"({"cityexpresspreheatconfig": [{"Id": 1, "PreheatTime": 4}],
        "cityexpressrewardconfig": [], "cityexpressrobotconfig": [{"Id": 1, "RobotType": 1, "ScoreLimit": 1}],
        "cityexpressroundconfig": [)" + rounds +
                                             R"(], "cityexpressrobotnameconfig": [)" + names + "]}"});
    ASSERT_TRUE(Config::CityExpressConfigManager::Instance().ConfigFromRemote);
    Play("run 1.5");
    for (int race = 1; race <= races; ++race) {
        ASSERT_EQ(Race().CurRound()->roundConfigId, race);
        std::set<std::string> seen;
        for (const auto& robot : Race().CurRound()->robotList) seen.insert(robot->playerName);
        EXPECT_EQ(seen.size(), boats) << race;
        Race().StartRound();
        Race().AddStar(1);
        Race().CollectRound();
    }
}

TEST_F(CityExpressTest, NewSheetsMoveTheTargetOfTheOpenRace) {
    Start();
    Race().StartRound();
    EarnCoins(60);
    Schedule(80);
    EXPECT_EQ(Race().ToTarget().Text(), "60/80");
    int gems = Gems();
    Play("run 1");
    Schedule(50);
    EXPECT_EQ(Race().CollectRound()->rank, 1);
    EXPECT_EQ(Gems(), gems + 5);
}

TEST_F(CityExpressTest, ARaceThatNewSheetsAddFollowsTheLastOne) {
    Start();
    Race().StartRound();
    EarnCoins(100);
    Race().CollectRound();
    Race().CompletedStorageActivity(Race().ActivityId);
    EXPECT_FALSE(Race().ShowEntrance());
    Schedule(100, 2);
    EXPECT_TRUE(Race().ShowEntrance());
    Race().StartRound();
    EXPECT_TRUE(Race().IsRacing());
}

TEST_F(CityExpressTest, TheGoodbyeComesByItselfAndEndsNothingThatIsProlonged) {
    Start();
    Race().StartRound();
    Race().SetTempEndTime(-1);
    Play("until window Activity/CityExpress/UIPopupCityExpressEnd 5", "run 1", "back", "run 1");
    EXPECT_FALSE(Race().CanShowUnCollectRewardsUI());
    Schedule(100);
    EXPECT_TRUE(Race().IsRacing() && Race().ShowEntrance());

    Race().SetTempEndTime(-1);
    Play("until window Activity/CityExpress/UIPopupCityExpressEnd 5", "run 1");
    Schedule(100);
    Play("back", "run 1");
    EXPECT_TRUE(Race().IsRacing() && Race().ShowEntrance());
}

TEST_F(CityExpressTest, ARaceThatIsWonJustBeforeTheEndIsToldWithItsPlace) {
    Start();
    Race().StartRound();
    Play("run 2", "option open Common/UIPopupNotice");
    EarnCoins(100);
    int gems = Gems();
    Race().SetTempEndTime(-1);
    Play("run 3", "back", "until window Activity/CityExpress/UICityExpressReward 5", "run 1", "back",
         "until window Activity/CityExpress/UICityExpressOpenBox 5");
    EXPECT_EQ(Gems(), gems + 5);
    Play("run 0.8", "back", "run 1.2", "back", "until window Activity/CityExpress/UIPopupCityExpressEnd 8");
}

TEST_F(CityExpressTest, APlaceThatIsOnShowAtTheEndStillLeadsToItsChest) {
    Start();
    Race().StartRound();
    EarnCoins(100);
    int gems = Gems();
    Race().TryOpenMain();
    Play("until window Activity/CityExpress/UICityExpressReward 10", "run 1");
    Race().SetTempEndTime(-1);
    Play("run 5", "back", "until window Activity/CityExpress/UICityExpressOpenBox 1");
    EXPECT_EQ(Gems(), gems + 5);
}

TEST_F(CityExpressTest, APlaceWithoutAPrizeOpensNoChest) {
    Start();
    Schedule(100, 2, "");
    Race().StartRound();
    EarnCoins(100);
    Race().TryOpenMain();
    Play("until window Activity/CityExpress/UICityExpressReward 10", "run 1", "back",
         "until window Activity/CityExpress/UIPopupCityExpressStart 3");
}

// They set off from the buoy at which the player saw them last.
TEST_F(CityExpressTest, NoBoatHidesAnotherWhenThePlayerLooksAgain) {
    constexpr size_t boats = 3;
    auto places = [] {
        std::set<std::pair<float, float>> seen;
        for (const CityExpressBoat* boat :
             Find(UINameConst::UICityExpressMain, "").GetInChildren<CityExpressBoat>(false)) {
            const Platform::Vec2 place = boat->GetNode().AnchoredPosition();
            seen.emplace(place.x, place.y);
        }
        return seen;
    };
    Start();
    Race().StartRound();
    Race().TryOpenMain();
    Play("run 3");
    const auto before = places();
    ASSERT_EQ(before.size(), boats);
    UIManager::Instance().CloseAllWindows();
    Play("run 1", "clock +240");
    ASSERT_FALSE(IsOpen(UINameConst::UICityExpressMain));
    EarnCoins(30);
    Race().TryOpenMain();
    EXPECT_EQ(places(), before);
    Play("run 4");
    EXPECT_EQ(places().size(), boats);
    EXPECT_NE(places(), before);
}

// The game is killed while the prize waits. The run ends, and its end is told once.
TEST_F(CityExpressTest, APrizeThatWaitsIsPaidAfterTheRun) {
    Start();
    Race().StartRound();
    EarnCoins(100);
    int gems = Gems();
    QuitGame();
    StartGame();
    EXPECT_EQ(Gems(), gems);
    Play("clock +200000");
    ActivityManager::Instance().ParseActivityServerData({});
    Play("run 1");
    EXPECT_EQ(Gems(), gems + 5);

    ASSERT_TRUE(Race().ShowSettledNow());
    UIManager::Instance().CloseAllWindows();
    ASSERT_TRUE(Race().CanShowUnCollectRewardsUI());
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupCityExpressEnd));
    Play("run 1", "back", "run 1");
    EXPECT_FALSE(Race().CanShowUnCollectRewardsUI());
    EXPECT_EQ(Gems(), gems + 5);
}

}
