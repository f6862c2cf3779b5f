#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "decoration/world/model/DecoManager.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "local/Services.h"
#include "platform/App.h"
#include "platform/data/Preferences.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/records/Home.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class ScenesTest : public GameTest {
protected:
    // Goes home and back, by button and by back key in turn.
    void Commute(int trips) {
        for (int trip = 0; trip < trips; ++trip) {
            trip % 2 ? Play("back") : Tap(UINameConst::MergeMain, "Root/BottomGroup/Bttns/BackBtn");
            Play("until state BackHome 3", "until idle 1");
            ASSERT_FALSE(IsOpen(UINameConst::MergeMain));
            Tap(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Play");
            Play("until state Game 3", "expect input = free", "run 0.1");
            ASSERT_TRUE(IsOpen(UINameConst::MergeMain));
        }
        EXPECT_THROW(Play("expect log has still locked"), std::exception);
    }
};
class ScenesLong : public ScenesTest {};

TEST_F(ScenesTest, HomeAndBackLeavesInputFree) {
    GoToBoard();
    Commute(4);
}

TEST_F(ScenesLong, AHundredTripsLeaveMemoryFlat) {
    GoToBoard();
    Commute(10);
    double before = Show("memory").As<double>();
    Commute(100);
    EXPECT_LT(Show("memory").As<double>() - before, 0.5);
}

TEST_F(ScenesTest, WordsAboutACellStayWithTheBoard) {
    GoToBoard();
    Play("tap cell 6", "run 0.1");
    ASSERT_TRUE(IsOpen(UINameConst::MergeBoardFull));
    Play("back", "until state BackHome 3");
    EXPECT_FALSE(IsOpen(UINameConst::MergeBoardFull));
}

TEST_F(ScenesTest, ClosingTheProgramOnTheBoardMakesNothingAnew) {
    GoToBoard();
    Log::ClearEntries();
    QuitGame();
    for (const Log::Entry& warning : Log::Entries()) ADD_FAILURE() << warning.text;
}

TEST_F(ScenesTest, TheBackKeyOffersToQuitAtHome) {
    StartGame();
    Play("back", "run 0.5", "back", "run 0.5");
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
    Play("back", "run 0.5", "tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew");
    EXPECT_TRUE(App::QuitRequested());
}

TEST_F(ScenesTest, TheBackKeyIsNotForAPassingHint) {
    StartGame();
    for (std::string_view hint :
         {UINameConst::UIPopupHintTips, UINameConst::MergeResource, UINameConst::UIPopupGiftBagProgressTaskCompleted}) {
        UIManager::Instance().OpenSample(UINameConst::UIPopupSet);
        UIManager::Instance().OpenSample(hint);
        Play("back", "run 0.5");
        EXPECT_FALSE(IsOpen(UINameConst::UIPopupSet)) << hint;
    }
}

TEST_F(ScenesTest, AHintGoesThoughTheSceneChanges) {
    StartGame();
    Play("option logout", "run 1", "tap Home/UILogin PlayButton", "until state LoadWorld");
    UIManager::Instance().OpenSample(UINameConst::UIPopupHintTips);
    Play("until state Home", "run 3");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupHintTips));
}

TEST_F(ScenesTest, TheOfferToQuitNeverMeetsAPopUp) {
    StartGame();
    const auto queue = [](std::string_view window) {
        const auto open = [window] { UIManager::Instance().OpenSample(window); };
        AutoPopUpUIQueue::Instance().PopCustomUI(Unowned(open));
    };
    queue(UINameConst::UIPopupRateUs);
    queue(UINameConst::UIDailyRV);
    Play("run 1", "back", "back", "run 1");
    EXPECT_FALSE(IsOpen(UINameConst::UINotice)) << "The second press comes just before the next window.";
    EXPECT_TRUE(IsOpen(UINameConst::UIDailyRV));

    Play("back", "run 1", "back");
    queue(UINameConst::UIPopupRateUs);
    Play("run 1");
    EXPECT_TRUE(IsOpen(UINameConst::UINotice));
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupRateUs)) << "It waits for the answer.";
    Play("back", "run 1");
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupRateUs));
}

TEST_F(ScenesTest, ALogoutAtAnyMomentOfAPassageLeavesAWorkingLogin) {
    for (double moment : {0.05, 0.4, 0.7, 1.0}) {
        GoToBoard();
        Play("back");
        Run(moment);
        Play("option logout", "until window Home/UILogin 1", "run 1", "expect state = BackLogin", "expect input = free",
             "tap Home/UILogin PlayButton", "until loading > 0", "expect loading < 50", "until state Home");
    }
    GoToBoard();
    Play("drag cell 30 31", "run 0.5", "expect cell 31 = 100004");
}

// A login here would end the one on the device in the player's hands, and that one would take it back, without end.
TEST_F(ScenesTest, AGameLeftForAnotherDeviceWaitsForThePlayer) {
    StartGame(Network::LocalServers);
    Play("option board", "run 3", "pause", "clock +60", "server error 17", "resume");
    Play("until window Common/UIPopupNotice 2");
    auto countLogins = [] { return LocalServers::Get().CountRequests("/api/account/login"); };
    const int logins = countLogins();
    Play("run 90", "tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 60");
    EXPECT_EQ(countLogins(), logins);
    Play("tap Home/UILogin PlayButton", "until state Home 10");
    EXPECT_EQ(countLogins(), logins + 1);
    EXPECT_TRUE(AccountManager::Instance().HasLogin());
}

TEST_F(ScenesTest, WhatGotStuckOnTheWayOutHoldsNobodyUpWhoComesBackFromAnotherDevice) {
    StartGame(Network::LocalServers);
    Play("option board", "option coins 70", "server delay 50", "pause", "server delay 0", "clock +20");
    Play("server error 17", "resume", "until window Common/UIPopupNotice 2", "server error 0", "run 5");
    Play("tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1", "tap Home/UILogin PlayButton");
    Play("until state Home 6");
}

TEST_F(ScenesTest, ANewPlayerSeesTheOpeningOnceAndIsNeverReset) {
    Preferences::SetInt("GDPR", 1);
    Launch(Network::LocalServers);
    Play("until state Home 120", "until story = true", "option level 7");
    EXPECT_TRUE(SavedHome().isFirstLogin && SavedHome().isAdaptGame &&
                SavedHome().abTestConfig.ContainsKey("ABNewWorld2"));
    QuitGame();
    Launch(Network::LocalServers);
    Play("until state Home 120", "run 6", "expect story = false", "expect level = 7");
}

TEST_F(ScenesTest, AnOldSaveStartsAfreshWithItsGems) {
    GoToBoard();
    Play("option level 12", "option gems 500", "drag cell 30 31", "run 0.5");
    SavedHome().isAdaptGame = false;
    RestartGame();
    GoToBoard();
    Play("expect level = 1", "expect gems = 500", "expect cell 31 != 100004");
}

TEST_F(ScenesTest, AnOldSaveThatHasSeenTheOpeningStillGetsTheTutorial) {
    StartGame(Network::LocalServers);
    SavedHome().isAdaptGame = false;
    QuitGame();
    Launch(Network::LocalServers);
    Play("until state Home 120", "expect level = 1", "until guide > 0 10");
}

TEST_F(ScenesTest, AnUnknownRoomLeadsToTheWorld) {
    GoToBoard();
    SceneFsm::Get()->BackHome();
    Play("until state BackHome", "until idle");
    SceneFsm::Get()->ChangeState(StatusType::LoadRoom, {StatusType::Home, 3});
    ExpectError("GetRoomError");
    Play("until state Home");
    EXPECT_TRUE(DecoManager::Instance().IsInWorld);
}

TEST_F(ScenesTest, TheOpeningStoryIsTypedLineByLine) {
    StartGame();
    for (const char* nextLine : {"tap Home/UIOpeningStory TextContent/Button", "back"}) {
        Play("option open Home/UIOpeningStory", "run 0.3", nextLine);
        for (const char* end : {"fresh bread.", "weeds moved in.", "over the hill"})
            Play("run 1.1", std::string("expect texts has ") + end, nextLine);
        Run(0.5);
        EXPECT_FALSE(IsOpen(UINameConst::UIOpeningStory));
    }
}

}
