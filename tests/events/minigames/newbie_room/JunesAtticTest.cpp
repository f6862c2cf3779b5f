#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Text.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

constexpr int Pieces = 15;

class JunesAtticTest : public GameTest {
protected:
    void MoveIn() {
        Play("option NewbieRoomClear", "option guide-finish", "option level 7", "option event-join june_room");
    }
    static void SpendEnergy(int taps, int doublings = 0) {
        for (int i = 0; i < taps; ++i)
            BoardHooks::Instance().energyTapped.Raise(
                {.board = MergeBoardEnum::Main, .energy = 1 << doublings, .doublings = doublings});
    }
    void OpenCrate() {
        Attic().AddKnifeCount(1);
        Play("run 0.6", "tap NewbieRoom/UINewbieRoomMain Root/Room1/Room/RoomBtn", "run 3.6");
    }
};

}

TEST_F(JunesAtticTest, EnergyCountsFromTheStartWindowOnAndEarnsOneSawATap) {
    GoToBoard();
    Play("option NewbieRoomClear", "option level 6");
    SpendEnergy(1);
    EXPECT_EQ(Attic().GetExp(), 0);
    Play("option level 7");
    SpendEnergy(1);
    EXPECT_EQ(Attic().GetExp(), 0) << "the start window has not been shown";

    Play("option event-join june_room");
    SpendEnergy(14);
    EXPECT_EQ(Attic().GetKnifeCount(), 1);
    SpendEnergy(1, /*doublings=*/3);
    EXPECT_EQ(Attic().GetKnifeCount(), 2);
    EXPECT_EQ(Attic().GetExp(), 14 + 8 - 15);
    UserData::Instance().AddRes(UserData::NewbieRoomExp, 100, {});
    EXPECT_EQ(Attic().GetKnifeCount(), 3) << "what is left over waits for the next gain";
}

TEST_F(JunesAtticTest, TheBarOnTheBoardShowsEveryTapAndTheTimeWaits) {
    GoToBoard();
    MoveIn();
    ActivityManager::Instance().ParseActivityServerData({});  // icons come with the schedule
    Run(3);
    const Node& icon = Find(UINameConst::MergeMain, "Root/TaskList/Viewport/Content/Dc_GameNewbieRoom/Root");
    const auto& time = icon.Child<CanvasGroup>("TimeGroup");
    for (int i = 0; i < 100 && time.Alpha() < 1; ++i) Run(0.1);
    ASSERT_EQ(time.Alpha(), 1);
    SpendEnergy(3);
    Run(0.4);
    EXPECT_EQ(time.Alpha(), 0);
    EXPECT_EQ(icon.Child<Text>("Slider/Text").GetText(), "3/15");
}

TEST_F(JunesAtticTest, TheClockRunsFromTheFirstLookAndTheAtticEndsOnlyOnceItHasBegun) {
    GoToBoard();
    Play("option NewbieRoomClear", "option level 7");
    EXPECT_EQ(Attic().GetLeftTime(), 72 * 3'600'000);
    Play(Format("clock +{0}", 72 * 3600));
    EXPECT_EQ(Attic().GetLeftTime(), 0);
    EXPECT_TRUE(Attic().IsOpened());
    Play("option attic on");
    EXPECT_FALSE(Attic().CanShowUI()) << "the window would close at once";
    EXPECT_FALSE(Attic().IsOpened());
    SpendEnergy(20);
    EXPECT_EQ(Attic().GetKnifeCount(), 1);
}

TEST_F(JunesAtticTest, AWrongClockTakesNoTimeAway) {
    constexpr int64_t hour = 3'600'000, week = 7 * 24 * hour;
    GoToBoard();
    Play("option NewbieRoomClear", "option level 7");
    Clock::Shift(-week);
    APIManager::Instance().TrustDeviceClock(false);  // no answer has told the time yet
    Attic().RecordShowStart();
    EXPECT_EQ(Attic().PhaseTimeLeft(), 72 * hour);
    Clock::Shift(week);
    APIManager::Instance().TrustDeviceClock();
    EXPECT_EQ(Attic().GetLeftTime(), 72 * hour);
    Play("clock +3600");
    EXPECT_NEAR(static_cast<double>(Attic().PhaseTimeLeft()), 71 * hour, 1000);
}

TEST_F(JunesAtticTest, TheGoodbyeComesAlsoAfterAKillBehindTheLastPiece) {
    const std::string end(UINameConst::UIPopupNewbieRoomEnd);
    GoToBoard();
    MoveIn();
    while (!EventTrials::Find("june_room").trial.earn().empty()) continue;
    Run(0.1);
    KillGame();
    RestartKilledGame();
    Play("until window " + end + " 60", "run 1", "tap " + end + " Root/OKButton", "run 3");
    EXPECT_FALSE(IsOpen(UINameConst::UINewbieRoomMain));
    EXPECT_FALSE(Attic().IsGoodbyeDue());
    Play("option open NewbieRoom/UINewbieRoomMain", "run 1");
    const Node& buttons = Find(UINameConst::UINewbieRoomMain, "Root/Middle");
    EXPECT_FALSE(buttons.Child("Play").IsActive()) << "there is nothing left to play for";
}

TEST_F(JunesAtticTest, WhoIsInTheAtticAtTheEndMayUseTheirSawsButGetsNoMore) {
    StartGame(Network::LocalServers);
    GoToBoard();
    MoveIn();
    const std::string path = "Root/Room1/Room/RoomBtn/NoToolsGroup/DVButton";
    Play("option open NewbieRoom/UINewbieRoomMain", "run 1", "tap NewbieRoom/UINewbieRoomMain Root/Room1/Room/RoomBtn",
         "run 3.6", "drag attic 0 1", "until node NewbieRoom/UINewbieRoomMain " + path);
    const Node& video = Find(UINameConst::UINewbieRoomMain, path);
    Play(Format("clock +{0}", 72 * 3600), "run 2");
    EXPECT_FALSE(Attic().IsOpened());
    EXPECT_FALSE(video.IsActive()) << "its saw would be lost with the window";
    OpenCrate();
    Play("drag attic 0 1", "run 3");
    EXPECT_EQ(Show("attic-pieces").As<int>(), 2);
}

class AtticOnScreen : public JunesAtticTest, public testing::WithParamInterface<std::pair<int, int>> {};

TEST_P(AtticOnScreen, EachPieceIsCarriedToItsPlaceAndEachBoxPaysOnce) {
    Screen::SetSize(GetParam().first, GetParam().second);
    GoToBoard();
    MoveIn();
    const int energy = 25 + 35 + 40, gems = 5 + 5 + 6, coins = 60 + 120;
    Play("option energy 1000");
    const int energyBefore = Show("energy").As<int>(), gemsBefore = Show("gems").As<int>(),
              coinsBefore = Show("coins").As<int>();
    Play("option open NewbieRoom/UINewbieRoomMain", "run 1");
    for (int piece = 1; piece <= Pieces; ++piece) {
        SCOPED_TRACE(Format("piece {0}", piece));
        OpenCrate();
        ASSERT_GT(Attic().GetOpeningBox(), 0);
        Play("drag attic 0 0", "run 0.5");
        EXPECT_EQ(Show("attic-pieces").As<int>(), piece - 1) << "it was let go over the crate";
        Play("drag attic 0 1", "run 3");
        ASSERT_EQ(Show("attic-pieces").As<int>(), piece);
        if (IsOpen(UINameConst::UIPopupReward)) Play("run 1", "back", "run 2.5");
    }
    EXPECT_EQ(Show("energy").As<int>() - energyBefore, energy);
    EXPECT_EQ(Show("gems").As<int>() - gemsBefore, gems);
    EXPECT_EQ(Show("coins").As<int>() - coinsBefore, coins);
    Play("until window NewbieRoom/UIPopupNewbieRoomEnd", "run 1", "tap NewbieRoom/UIPopupNewbieRoomEnd Root/OKButton",
         "run 1");
    EXPECT_FALSE(IsOpen(UINameConst::UINewbieRoomMain));
}

INSTANTIATE_TEST_SUITE_P(, AtticOnScreen,
                         testing::Values(std::pair(630, 1366), std::pair(768, 1366), std::pair(1024, 1366)));
