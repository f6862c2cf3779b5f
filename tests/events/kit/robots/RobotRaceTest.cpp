#include "events/kit/robots/RobotRace.h"

#include <set>
#include <string>

#include "ExpectError.h"
#include "GameTest.h"
#include "events/kit/robots/HeadPool.h"
#include "platform/core/Format.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/LadderRaces.h"

using namespace Game;

namespace {

// A group's id is the score of each of its steps, except for the last three.
constexpr const char* RobotGroupRows = R"([
    {"Id": 1, "AddRange": [1, 1], "TimeRange": [10, 10], "CoutRange": [2], "CoutWeight": [1]},
    {"Id": 4, "AddRange": [4, 4], "TimeRange": [60, 60], "CoutRange": [0, 3], "CoutWeight": [1, 1]},
    {"Id": 5, "AddRange": [5, 5], "TimeRange": [50, 50], "CoutRange": [1], "CoutWeight": [1]},
    {"Id": 7, "AddRange": [3, 3], "TimeRange": [0, 0], "CoutRange": [1], "CoutWeight": [1]},
    {"Id": 8, "AddRange": [0, 1], "TimeRange": [5, 9], "CoutRange": [1], "CoutWeight": [1]},
    {"Id": 9, "AddRange": [2], "TimeRange": [5, 9], "CoutRange": [1], "CoutWeight": [1]}])";

class RobotRaceTest : public GameTest {
protected:
    using Entries = std::vector<std::pair<uint64_t, int>>;

    void SetUp() override {
        GameTest::SetUp();
        ASSERT_TRUE(groups.Read(RobotGroupRows));
    }
    Entries Draw(int target, const RobotPlan& plan) {
        StorageCommonRacingPlayer robot;
        RobotTimeline::CalRobotScoreChange(1000, target, robot, plan, groups);
        Entries entries;
        for (const auto& [time, score] : robot.addScoreList) entries.emplace_back(time, score);
        return entries;
    }
    // The robot in seat 3 gains 5 every 50 seconds, the others 1 every 10.
    RobotRace Begin(RaceRules rules) {
        record.joinTime = APIManager::Instance().GetServerTime();
        RobotRace race(record, rules);
        race.InitRacingPlayer(RaceHost::Felix, groups, [](int seat) { return RobotPlan{{seat == 3 ? 5 : 1}, {1}}; });
        return race;
    }
    std::vector<int> Seats() const {
        std::vector<int> seats;
        for (const Racer& racer : record.playerList) seats.push_back(racer->seat);
        return seats;
    }

    RobotScoreGroups groups;
    StorageSoloRacing record;
};

TEST_F(RobotRaceTest, ATimelineOpensWithTheFirstGroupAndStopsAtTheTarget) {
    EXPECT_EQ(Draw(9, {{1, 4}, {0, 1}}), (Entries{{11000, 1}, {21000, 2}, {81000, 6}, {141000, 10}}));
    EXPECT_EQ(Draw(7, {{7}, {1}}), (Entries{{1000, 9}}));  // steps without a pause
    EXPECT_EQ(Draw(0, {{1}, {1}}), Entries{});
}

TEST_F(RobotRaceTest, APlanThatCannotFinishIsRefused) {
    const RobotPlan broken[] = {{}, {{2}, {1}}, {{1}, {0}}, {{1, 4}, {1}}, {{1, 8}, {0, 1}}, {{9}, {1}}};
    for (const RobotPlan& plan : broken) EXPECT_FALSE(RobotTimeline::IsSound(plan, groups)) << &plan - broken;
    ExpectError("has no plan that works");
    EXPECT_EQ(Draw(5, {{8}, {1}}), Entries{});
}

TEST_F(RobotRaceTest, TiesGoToTheEarlierScoreOrToTheSeat) {
    StartGame();
    for (auto tie : {RaceRules::Tie::EarlierFirst, RaceRules::Tie::BySeat}) {
        RobotRace race = Begin({.target = 10, .tie = tie});
        EXPECT_TRUE(race.CheckRobotScoreUpdate().racers.empty());
        Play("clock +25");
        EXPECT_EQ(race.CheckRobotScoreUpdate().racers.size(), 3u);
        race.AddMyScore(2);
        EXPECT_EQ(Seats(), tie == RaceRules::Tie::BySeat ? (std::vector{0, 1, 2, 4, 3}) : (std::vector{1, 2, 4, 0, 3}));
    }
}

TEST_F(RobotRaceTest, AfterALongAbsenceTheRaceEndsWithItsLastPaidFinisher) {
    StartGame();
    RobotRace race = Begin({.target = 9, .finishers = 2});
    Play("clock +3600");
    EXPECT_TRUE(race.CheckRobotScoreUpdate().hasEnded);
    EXPECT_EQ(record.doneList.Copy(), (std::vector{1, 2}));
    EXPECT_EQ(Seats(), (std::vector{1, 2, 4, 3, 0}));
    EXPECT_EQ(race.InSeat(3)->curScore, 5) << "the others stand where they were at that moment";
    for (const Racer& racer : record.playerList) EXPECT_TRUE(racer->addScoreList.IsEmpty());
    EXPECT_TRUE(race.AddMyScore(10).racers.empty());
}

TEST_F(RobotRaceTest, APlayerWhoFinishesBeforeTheTickIsFirst) {
    StartGame();
    RobotRace race = Begin({.target = 10, .finishers = 3});
    Play("clock +3600");
    EXPECT_TRUE(race.AddMyScore(12).hasEnded);
    EXPECT_TRUE(race.CheckRobotScoreUpdate().racers.empty());
    EXPECT_EQ(race.MyRank(), 0);
}

TEST_F(RobotRaceTest, ALowerTargetEndsTheRaceForWhoeverHasReachedIt) {
    StartGame();
    Begin({.target = 50, .finishers = 3}).AddMyScore(12);
    RobotRace race(record, {.target = 12, .finishers = 3});
    EXPECT_TRUE(race.CheckRobotScoreUpdate().hasEnded);
    EXPECT_EQ(race.MyRank(), 0);
}

TEST_F(RobotRaceTest, FewerPlacesThanAreTakenEndTheRace) {
    StartGame();
    RobotRace before = Begin({.target = 10, .finishers = 3});
    for (int seat : {1, 2}) before.SetRobotScore(before.InSeat(seat), 10);
    RobotRace race(record, {.target = 10, .finishers = 1});
    const RaceChange change = race.CheckRobotScoreUpdate();
    EXPECT_TRUE(change.hasEnded && !change.racers.empty());
    EXPECT_EQ(race.MyRank(), 2);
}

TEST_F(RobotRaceTest, RobotsRaceOnToAHigherTargetAlsoIfTheyHaveStopped) {
    StartGame();
    for (int late : {60, 600}) {
        RobotRace(record, {.target = 10}).DropTimelines();
        Begin({.target = 10, .finishers = 3});
        RobotRace race(record, {.target = 30, .finishers = 3});
        Play(Format("clock +{0}", late));
        race.CheckRobotScoreUpdate();
        for (int times = 0; times < 2; ++times) race.FollowTarget(groups, [](int) { return RobotPlan{{1}, {1}}; });
        Play(late < 100 ? "clock +230" : "clock +190");
        EXPECT_FALSE(race.CheckRobotScoreUpdate().hasEnded) << late;
        Play("clock +10");
        EXPECT_TRUE(race.CheckRobotScoreUpdate().hasEnded) << late;
    }
}

TEST_F(RobotRaceTest, ManyRivalsOfAnotherRecordRaceByTheSameRules) {
    StartGame();
    StorageEnergyRace ladder;
    ladder.joinTime = APIManager::Instance().GetServerTime();
    RobotRaceOf<StorageEnergyRacePlayer> race(ladder, {.target = 10, .finishers = 20, .robots = 29});
    race.InitRacingPlayer(RaceHost::Felix, groups, [](int seat) { return RobotPlan{{seat < 20 ? 1 : 5}, {1}}; });
    std::set<std::string> names;
    std::set<int> heads;
    for (const auto& racer : ladder.playerList) {
        if (racer->isMe) continue;
        names.insert(racer->playerName);
        heads.insert(racer->playerHead);
    }
    EXPECT_EQ(names.size(), 29u);
    EXPECT_FALSE(heads.contains(race.Me()->playerHead));
    EXPECT_FALSE(heads.contains(static_cast<int>(RaceHost::Felix)));
    Play("clock +101");  // All robots have arrived in the same moment, but only twenty have a place.
    EXPECT_TRUE(race.CheckRobotScoreUpdate().hasEnded);
    EXPECT_EQ(ladder.doneList.Count(), 20u);
    EXPECT_EQ(race.MyRank(), 29);
}

TEST_F(RobotRaceTest, ANeighbourAmongTheRivalsFollowsTheLanguage) {
    StartGame();
    constexpr int button = 1, rabbit = 20;
    const std::string neighbour = HeadPool::NameOf(button, "Vic"), other = HeadPool::NameOf(rabbit, "Vic");
    EXPECT_EQ(HeadPool::ShownName(neighbour), "Button");
    Play("option language de");
    EXPECT_EQ(HeadPool::ShownName(neighbour), "Knopf");
    EXPECT_EQ(HeadPool::ShownName(other), "Vic");
}

}
