#include "GameTest.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/ranked/detective/DetectiveModel.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class DetectiveTest : public GameTest {
protected:
    static constexpr auto Main = UINameConst::UIDetectiveMain;

    // Opens the trail in a run in which the player has so many biscuits. 330 find the pie.
    void Open(int biscuits) {
        StartGame(Network::LocalServers);
        Play("option board", "option level 12", "server event detective", "option event-join detective",
             Format("option AddDogValue {0}", biscuits), "run 3", "option ShowDetective", "run 2");
        ASSERT_TRUE(IsOpen(Main));
    }
    static bool IsShown(const std::string& node) {
        return UIManager::Instance().GetOpenedWindowByPath(Main)->GetNode().Child(node).IsActive();
    }
};

TEST_F(DetectiveTest, AtTheEndTheWindowTellsThatTheTrailIsCold) {
    Open(30);
    EXPECT_FALSE(IsShown("Root/Button")) << "The player is on the board already.";
    Play("server event-end detective", "run 2");
    ASSERT_TRUE(IsOpen(Main));
    EXPECT_EQ(Find(Main, "Root/ChatBG/Text1").Get<Text>()->GetText(), "The trail is cold. So is the pie.");
    EXPECT_TRUE(IsShown("Root/Prizes/Viewport/Content/3/Cold"));
    EXPECT_FALSE(IsShown("Root/Prizes/Viewport/Content/2/Cold")) << "That clue was found.";
}

TEST_F(DetectiveTest, AnOlderRunTakesNoBiscuitOfTheNewOne) {
    GoToBoard();
    for (const char* run : {"old", "new"}) {
        EventTrials::RaiseLevelFor(DetectiveModel::Instance());
        EventTrials::Schedule(DetectiveModel::Instance(), {.id = run});
        Play("option event-join detective");
    }
    Play("option cell 30=20103");
    RestartGame();
    EventTrials::Schedule(DetectiveModel::Instance(), {.id = "new"});
    GoToBoard();
    EXPECT_EQ(Show("cell", "30").As<int>(), 20103);
}

TEST_F(DetectiveTest, AnOrderPaysFewBiscuits) {
    StartGame();
    EXPECT_EQ(DetectiveModel::BiscuitsFor(2), (ResList{{20101, 2}}));
    EXPECT_EQ(DetectiveModel::BiscuitsFor(16), (ResList{{20103, 2}, {20101, 2}}));
    for (int points = 2; points <= 16; points += 2) {
        int worth = 0, things = 0;
        for (const ResData& biscuit : DetectiveModel::BiscuitsFor(points)) {
            worth += biscuit.count * Config::GameConfigManager::GetItemConfig(biscuit.id)->value;
            things += biscuit.count;
        }
        EXPECT_EQ(worth, points);
        EXPECT_LE(things, 4);
    }
}

// The server may prolong a run while the game is closed, and stop another long before its end.
TEST_F(DetectiveTest, BiscuitsStayUntilTheirOwnRunIsOver) {
    GoToBoard();
    EventTrials::RaiseLevelFor(DetectiveModel::Instance());
    for (const TrialRun& run : {TrialRun{.id = "cut short"}, {.id = "now", .end = 100}}) {
        EventTrials::Schedule(DetectiveModel::Instance(), run);
        Play("option event-join detective");
    }
    Play("option cell 30=20103", "clock +300");
    RestartGame();
    GoToBoard();
    Play("expect cell 30 = 20103");
    EventTrials::Schedule(DetectiveModel::Instance(), {.id = "now", .end = 100});
    Play("run 2", "expect cell 30 = 20103", "clock +101", "run 2", "expect cell 30 = -1");
}

// The first clue takes 10 points and is a thing for the board; a biscuit of the third size is worth 7.
TEST_F(DetectiveTest, ClueIsPaidAtOnceToWhoeverHasNotSeenTheAnnouncement) {
    GoToBoard();
    EventTrials::RaiseLevelFor(DetectiveModel::Instance());
    EventTrials::Schedule(DetectiveModel::Instance(), {});
    for (int biscuit = 0; biscuit < 2; ++biscuit)
        Play("option cell 30=20103", "run 1", "tap cell 30", "run 0.5", "tap cell 30", "run 0.3");
    Play("expect detective levels = 1", "expect detective waiting = 0", "expect queue has 11304",
         "expect entries has Dc_GameDetective");
    DetectiveModel::Instance().OpenMain();
    Play("run 1", Format("option close {0}", Main), "tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn",
         "until state BackHome", "run 1");
    EXPECT_FALSE(DetectiveModel::Instance().CanShowStart()) << "The trail is known.";
}

TEST_F(DetectiveTest, TheTimeGivesWayToTheBarThatMoves) {
    GoToBoard();
    EventTrials::RaiseLevelFor(DetectiveModel::Instance());
    EventTrials::Schedule(DetectiveModel::Instance(), {});
    Play("option event-join detective", "run 3");
    const auto& time = *Find(UINameConst::MergeMain, "Root/TaskList/Viewport/Content/Dc_GameDetective/Root/TimeGroup")
                            .Get<CanvasGroup>();
    for (int i = 0; i < 100 && time.Alpha() < 1; ++i) Run(0.1);
    ASSERT_EQ(time.Alpha(), 1);
    Play("option AddDogValue 3", "run 1.3");  // the icon looks once a second
    EXPECT_EQ(time.Alpha(), 0);
    Run(5);
    EXPECT_EQ(time.Alpha(), 1) << "It takes turns again.";
}

TEST_F(DetectiveTest, ThePieWaitsForAFingerThatHoldsAnItem) {
    GoToBoard();
    EventTrials::RaiseLevelFor(DetectiveModel::Instance());
    EventTrials::Schedule(DetectiveModel::Instance(), {});
    Play("option event-join detective", "option AddDogValue 325", "option cell 30=20103", "option cell 31=11002",
         "run 2", "tap cell 30", "run 0.5", "tap cell 30", "run 1", "expect detective levels = 10", "hold cell 31 32",
         "run 5");
    EXPECT_FALSE(IsOpen(Main));
    Play("release", "run 2");
    EXPECT_TRUE(IsOpen(Main));
}

TEST_F(DetectiveTest, WhoeverHasFoundThePieIsNotToldSo) {
    Open(330);
    Play("server event-end detective", "run 2");
    EXPECT_FALSE(IsOpen(Main));
}

}
