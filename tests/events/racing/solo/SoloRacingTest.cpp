#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/racing/solo/SoloRacingConfigManager.h"
#include "events/racing/solo/SoloRacingModel.h"
#include "events/racing/solo/SoloScoreBar.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "protocol/activity.pb.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class SoloRacingTest : public GameTest {
protected:
    static SoloRacingModel& Chase() { return SoloRacingModel::Instance(); }

    // The player's group 1 has the races 11 and 12 and the loop 21, 22. Race 1 belongs to another group.
    void StartWith(bool loops) {
        auto race = [](int id, int group, int stage, int order) {
            return Format(R"("Id": {0}, "GroupId": {1}, "Stage": {2}, "Order": {3}, "Collect": 50, "RewardId": [101],
                             "RewardNum": [{0}], "RobotLevel": [5, 12], "RobotNum": [3, 4])",
                          id, group, stage, order);
        };
        std::string config = std::string(R"({"soloracingglobal": [{"Id": 1, "OpenCycle": )") +
                             (loops ? "true" : "false") + R"(}], "soloracingreward": [{)" + race(1, 9, 1, 1) + "}, {" +
                             race(22, 1, 2, 2) + "}, {" + race(12, 1, 1, 2) + "}, {" + race(11, 1, 1, 1) + "}, {" +
                             race(21, 1, 2, 1) + R"(}],
            "soloracingrobot": [{"Id": 4, "AddRange": [2], "TimeRange": [1]}, {"Id": 3, "AddRange": [1], "TimeRange": [1]},
                                {"Id": 0, "AddRange": [1, 2], "TimeRange": [1, 1]}],
            "soloracingscore": [
                {"Id": 1, "AddRange": [10, 10], "TimeRange": [600, 600], "CoutRange": [1], "CoutWeight": [1]},
                {"Id": 2, "AddRange": [50, 50], "TimeRange": [1, 1], "CoutRange": [1], "CoutWeight": [1]}]})";
        StartGame();
        EventTrials::RaiseLevelFor(Chase());
        EventTrials::Schedule(Chase(), {.config = config});
        ASSERT_TRUE(Config::SoloRacingConfigManager::Instance().ConfigFromRemote);
    }
    static int WinOneRace() {
        Chase().JoinOrInitRacing();
        Chase().AddScoreDebug(50);
        Chase().TakeResult();
        return Chase().CurRacing()->Id;
    }
    static size_t TimelineEntries() {
        size_t count = 0;
        for (const Racer& racer : Chase().Storage().playerList) count += racer->addScoreList.Count();
        return count;
    }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
};

TEST_F(SoloRacingTest, WinsLeadThroughTheGroupsRacesAndRoundTheLoop) {
    StartWith(/*loops=*/true);
    int gems = Gems();
    for (int id : {1, 12, 21, 22, 21}) EXPECT_EQ(WinOneRace(), id);
    EXPECT_EQ(Gems() - gems, 1 + 12 + 21 + 22 + 21);
    EXPECT_EQ(Chase().Storage().runRounds, 5);
    EXPECT_FALSE(Chase().IsAllDone());
    EXPECT_EQ(TimelineEntries(), 0u);
}

TEST_F(SoloRacingTest, WithoutALoopTheLastWinEndsTheEvent) {
    StartWith(/*loops=*/false);
    WinOneRace();
    EXPECT_TRUE(Chase().ShowRedPoint());
    WinOneRace();
    EXPECT_FALSE(Chase().ShowEntrance());
    Chase().JoinOrInitRacing();
    EXPECT_FALSE(Chase().IsJoinRacing());
}

TEST_F(SoloRacingTest, ALossPaysNothingAndRepeatsTheRace) {
    StartWith(/*loops=*/false);
    Chase().AddScoreDebug(7);  // before the first join
    Chase().JoinOrInitRacing();
    for (int score : {20, 0, -3}) Chase().AddScoreDebug(score);
    EXPECT_EQ(Chase().Me()->curScore, 20);

    // At level 12 the robots play by row 3: ten points in ten minutes.
    Play("clock +1200");
    Chase().CheckRobotScoreUpdate();
    EXPECT_EQ(Chase().LeadingRobot()->curScore, 20);
    Play("clock +1800");
    Chase().CheckRobotScoreUpdate();
    Chase().AddScoreDebug(99);
    EXPECT_EQ(Chase().Storage().totalCollection, 119);

    int gems = Gems();
    EXPECT_FALSE(Chase().TakeResult()->isWon);
    EXPECT_FALSE(Chase().TakeResult());
    Chase().JoinOrInitRacing();
    EXPECT_EQ(Gems(), gems);
    EXPECT_EQ(Chase().CurRacing()->Id, 1);
    EXPECT_EQ(Chase().Storage().runRounds, 1);
    EXPECT_EQ(Chase().Me()->curScore, 0);
}

TEST_F(SoloRacingTest, TheGooseIsAsQuickAsThePlayersLevelAsks) {
    StartWith(/*loops=*/false);
    const auto& sheets = Config::SoloRacingConfigManager::Instance();
    for (const auto& [level, groups] : {std::pair(5, Config::Ints{1, 2}), {6, {1}}, {12, {1}}, {13, {2}}})
        EXPECT_EQ(sheets.PlanOfRobots(sheets.SoloRacingRewardList[0], level).groupIds, groups) << level;
}

TEST_F(SoloRacingTest, ThePrizeSurvivesAKillWhileTheResultIsTold) {
    StartWith(/*loops=*/false);
    int gems = Gems();
    Chase().JoinOrInitRacing();
    Chase().AddScoreDebug(50);  // its score event reaches the window after the opening
    Chase().TryOpenMain();
    Play("run 0.5", "back", "run 0.2");
    EXPECT_TRUE(IsOpen(UINameConst::UISoloRacingMain));
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Diamond), gems);
    QuitGame();
    StartGame();
    EXPECT_EQ(Gems(), gems + 1);
    EXPECT_FALSE(Chase().HasResultWaiting());
}

TEST_F(SoloRacingTest, WhoeverIsCutOffBeforeTheirWinIsToldIsShownThePrizeWhenTheyReturn) {
    StartWith(/*loops=*/false);
    Chase().JoinOrInitRacing();
    Chase().AddScoreDebug(50);
    QuitGame();
    StartGame();
    EventTrials::Schedule(Chase(), {});
    Play(Format("until window {0} 9", UINameConst::UIPopupActivityUnCollectReward));
    EXPECT_TRUE(Chase().CanJoin());
}

TEST_F(SoloRacingTest, APrizeThatThePlayerHasNotSeenComesWithTheNextOne) {
    StartWith(/*loops=*/false);
    Chase().JoinOrInitRacing();
    Chase().AddScoreDebug(50);
    QuitGame();
    StartGame();
    EventTrials::Schedule(Chase(), {});
    Chase().JoinOrInitRacing();
    Chase().AddScoreDebug(50);
    EXPECT_EQ(Chase().TakeResult()->prize, (ResList{{UserData::Diamond, 1 + 12}}));
}

// The race itself tells nobody what has come of a change, as in the saves of earlier versions.
TEST_F(SoloRacingTest, AWinThatAnEarlierVersionHasNotPaidIsPaidOnceAndTold) {
    StartWith(/*loops=*/false);
    int gems = Gems();
    Chase().JoinOrInitRacing();
    Chase().Race().AddMyScore(50);
    EXPECT_EQ(Gems(), gems);
    for (int start = 0; start < 2; ++start) {
        QuitGame();
        StartGame();
        EventTrials::Schedule(Chase(), {});
        EXPECT_EQ(Gems(), gems + 1);
        EXPECT_EQ(Chase().HasResultWaiting(), start == 0);
    }
}

// The window would offer them the race again.
TEST_F(SoloRacingTest, WhoeverComesBackAfterTheRunHearsNoMoreOfALostRace) {
    StartWith(/*loops=*/false);
    Chase().JoinOrInitRacing();
    Chase().SetRobotScore(50);
    QuitGame();
    StartGame();
    EventTrials::Schedule(Chase(), {.isEndedByHand = true});
    EXPECT_FALSE(Chase().HasResultWaiting() || Chase().TimeCheckRacingEnding());
}

TEST_F(SoloRacingTest, AnUnfinishedRaceLeavesNoTimelinesOnceItsRunIsGone) {
    StartWith(/*loops=*/false);
    Chase().JoinOrInitRacing();
    EXPECT_GT(TimelineEntries(), 0u);
    Play("clock +300000");
    QuitGame();
    StartGame();
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(TimelineEntries(), 0u);
}

// A day of ordinary play scores 450.
TEST_F(SoloRacingTest, TheBuiltInRobotsLeaveAnOrdinaryPlayerTimeToWin) {
    StartGame();
    EventTrials::StartAndJoin(Chase());
    for (int round = 1; round <= 4; ++round) {
        Chase().JoinOrInitRacing();
        int target = Chase().CurRacing()->Collect;
        double par = target / 450.0 * 24 * 3600 * 1000, sum = 0;
        for (const Racer& racer : Chase().Storage().playerList) {
            uint64_t finish = 0;
            for (const auto& [time, score] : racer->addScoreList) finish = time;
            if (!racer->isMe) sum += static_cast<double>(static_cast<int64_t>(finish) - Chase().Storage().joinTime);
        }
        EXPECT_NEAR(sum / RaceRules{}.robots / par, 1.8, 0.6) << "race " << round;
        Chase().AddScoreDebug(target);
        Chase().TakeResult();
    }
    EXPECT_TRUE(Chase().IsAllDone());
}

TEST_F(SoloRacingTest, TheTutorialLeavesWithItsWindowWhenTimeIsUp) {
    StartWith(false);
    Play("option board", "option ResetSoloRacingGuide");
    Chase().TryOpenMain();
    Play("until guide = 2901", "option SetSoloRacingEndTime", "run 12", "expect guide = 0");
    EXPECT_FALSE(IsOpen(UINameConst::UISoloRacingStart));
}

TEST_F(SoloRacingTest, TheIconForgetsTheScoresOfTheLastRun) {
    StartGame();
    Play("option board", "option level 12");
    EventTrials::Schedule(Chase(), {});
    Play("run 2");
    Chase().JoinOrInitRacing();
    Chase().AddScoreDebug(40);
    Play("run 2");
    const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry("Dc_GameSoloRacing");
    ASSERT_TRUE(icon);
    const Text& mine = icon->Child<Text>("Root/RacingGroup/YouMask/Text");
    EXPECT_EQ(mine.GetText(), "40");
    EventTrials::Schedule(Chase(), {.id = "next"});
    Play("run 2");
    EXPECT_EQ(mine.GetText(), "0");
}

TEST_F(SoloRacingTest, TheEndWindowWaitsQuietlyOnADeviceWithoutItsFiles) {
    constexpr const char* bundle = "prefabs/activity/soloracing.ab";
    StartWith(false);
    Chase().JoinOrInitRacing();
    Chase().SetTempEndTime(-1);
    Assets::Withhold({bundle});
    Assets::Forget(bundle);
    EXPECT_FALSE(Chase().CanShowEnd());
    Assets::Withhold({});
    Assets::Forget(bundle);
    EXPECT_TRUE(Chase().CanShowEnd());
}

TEST(SoloScoreBarTest, NeitherHalfGetsTooNarrowForItsNumber) {
    SoloScoreBar::Widths widths{.total = 530, .least = 136, .most = 394};
    EXPECT_EQ(widths.OfMyHalf({0, 0}), 265);
    EXPECT_EQ(widths.OfMyHalf({1, 99}), 136);
    EXPECT_EQ(widths.OfMyHalf({5, 0}), 394);
    EXPECT_EQ(widths.OfMyHalf({60, 40}), 318);
}

}
