#include "GameTest.h"
#include "debug/panels/DebugConsole.h"
#include "debug/servers/LocalServers.h"
#include "events/kit/EventTrial.h"
#include "events/kit/ranks/CommonLeaderBoardUtils.h"
#include "events/ranked/cat/CatSwimmingConfigManager.h"
#include "events/ranked/cat/CatSwimmingModel.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "local/Services.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

// The levels pay 1, 10 and 100 coins.
void ScheduleLevels(int first, int second, int third) {
    std::string levels;
    for (int level = 0, coins = 1; int score : {first, second, third}) {
        ++level;
        levels += Format(R"({0}{{"Id":{1},"Group":101,"Level":{1},"Score":{2},"RewardId":[102],"RewardNum":[{3}]}})",
                         level > 1 ? "," : "", level, score, coins);
        coins *= 10;
    }
    EventTrials::Schedule(CatSwimmingModel::Instance(), {.end = 7200 + third,
                                                         .config = Format(R"({{"catswimmingproductconfig": [],
            "catswimmingorder": [], "catswimmingleaderboardrewardconfig": [], "catswimmingitem": [],
            "catswimmingglobalconfig": [{{"Id": 1, "MaxPlayerCount": 30, "LeastEnterBoardScore": 9999}}],
            "catswimmingconfig": [{0}]}})",
                                                                          levels)});
}

// The first levels take 50, 140 and 240 sardines, and pay 10 energy, 60 coins and 11 energy.
class CatSwimmingTest : public GameTest {
protected:
    static constexpr auto Main = UINameConst::UICatSwimmingMain;

    void Begin() {
        GoToBoard();
        GuideSubSystem::Instance().IsTriggerGuide = false;
        Play("option event-join cat_swim", "run 1.1");
    }
    void BeginWithLevels(int first, int second, int third) {
        GoToBoard();
        EventTrials::RaiseLevelFor(Cat());
        ScheduleLevels(first, second, third);
        Begin();
    }
    void BeginOnline() {
        StartGame(Network::LocalServers);
        Play("option level 12", "server event cat_swim");
        Begin();
    }
    static CatSwimmingModel& Cat() { return CatSwimmingModel::Instance(); }
    static int Coins() { return UserData::Instance().GetRes(UserData::Coin); }
    static void Grant(int sardines) { UserData::Instance().AddRes(UserData::CatSwimming, sardines, {}); }
    static size_t SavedWeeks() { return SavedHome().catSwimming.Count(); }
};

TEST_F(CatSwimmingTest, ALevelIsPaidWhereThePlayerSeesIt) {
    Begin();
    int coins = Coins();
    Grant(140);
    EXPECT_EQ(Coins(), coins + 60) << "The icon is on the board.";
    EXPECT_EQ(Cat().UncollectedLevels(), 0);
    EXPECT_EQ(Cat().ToNextLevel(), (Progress{0, 100}));

    Play("tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome", "until idle", "run 2");
    Grant(640);
    EXPECT_EQ(Cat().UncollectedLevels(), 6);
    EXPECT_EQ(Coins(), coins + 60);
    Cat().OpenMain();
    EXPECT_EQ(Cat().UncollectedLevels(), 0) << "It is paid before the cat sets out.";
    Play("back", Format("until node {0} Root/CloseButton", Main), "run 5", "back", "run 1");
    EXPECT_FALSE(IsOpen(Main));
    Cat().OpenMain();
    EXPECT_EQ(Coins(), coins + 60);
}

// The first level pays a pack of cards, which is energy while there is no album.
TEST_F(CatSwimmingTest, TheIconShowsWhatTheNextLevelBrings) {
    Begin();
    const Node& prize = Find(UINameConst::MergeMain, "Root/TaskList/Viewport/Content/Dc_GameCatSwimming/Root/Prize");
    EXPECT_EQ(prize.Get<Image>()->GetSprite(), UserData::GetResourceIcon(UserData::Energy));
}

TEST_F(CatSwimmingTest, SardinesFromAVideoThatHasOutlastedTheRunStillPay) {
    Begin();
    Cat().SetTempEndTime(0);
    Run(2);
    const int coins = Coins();
    Grant(140);
    ActivityManager::Instance().UpdateActivityState();
    EXPECT_EQ(Coins(), coins + 60);
    ActivityManager::Instance().UpdateActivityState();
    EXPECT_EQ(Coins(), coins + 60);
}

TEST_F(CatSwimmingTest, SardinesThatCameAfterAnEndCountInTheRanksIfTheRunIsProlonged) {
    BeginOnline();
    Grant(200);
    Play("server event-end cat_swim", "run 1");
    Grant(100);
    EXPECT_EQ(Cat().Board()->starCount, 200);
    Play("server event-end cat_swim 7200", "run 1");
    EXPECT_EQ(Cat().Board()->starCount, 300);
}

TEST_F(CatSwimmingTest, TheCatMayBeginOnTheFirstLevel) {
    GoToBoard();
    EventTrials::RaiseLevelFor(Cat());
    EventTrials::Schedule(Cat(), {.config = R"({"catswimmingproductconfig": [], "catswimmingorder": [],
        "catswimmingleaderboardrewardconfig": [], "catswimmingitem": [],
        "catswimmingglobalconfig": [{"Id": 1, "MaxPlayerCount": 30, "LeastEnterBoardScore": 9999}],
        "catswimmingconfig": [
            {"Id": 1, "Group": 101, "Level": 1, "Score": 0, "RewardId": [102], "RewardNum": [7], "RewardShowIndex": 102},
            {"Id": 2, "Group": 101, "Level": 2, "Score": 100, "RewardId": [102], "RewardNum": [30], "RewardShowIndex": 102},
            {"Id": 3, "Group": 101, "Level": 3, "Score": 300, "RewardId": [101], "RewardNum": [1], "RewardShowIndex": 101}
        ]})"});
    ASSERT_TRUE(Config::CatSwimmingConfigManager::Instance().ConfigFromRemote);
    Begin();
    const int coins = Coins();
    Grant(99);
    EXPECT_EQ(Cat().ToNextLevel(), (Progress{99, 100}));
    EXPECT_EQ(Coins(), coins) << "Nobody has climbed to the first level.";
    Cat().OpenMain();
    Play("run 4");
    auto height = [](const std::string& name) {
        return Find(Main, "Root/Prizes/Viewport/Content/" + name).Position().y;
    };
    EXPECT_FLOAT_EQ(height("Monkey"), height("1")) << "The cat stands beside the first prize.";
    Play("back", "run 1");
    Grant(1);
    EXPECT_EQ(Coins(), coins + 30);
}

TEST_F(CatSwimmingTest, TheDebugResetTeachesAgainAndNeedsNoRun) {
    Begin();
    Grant(60);
    GuideSubSystem::Instance().ForceFinished(520);
    Play("option panel on", "run 0.1", "option ResetCatSwimming");
    EXPECT_FALSE(DebugConsole::IsOpen());
    EXPECT_EQ(Cat().Storage().totalScore, 0);
    EXPECT_FALSE(GuideSubSystem::Instance().isFinished(520));

    RestartGame();
    ASSERT_TRUE(Cat().ActivityId.empty());
    ASSERT_EQ(SavedWeeks(), 1u);
    Play("option ResetCatSwimming");
    EXPECT_EQ(SavedWeeks(), 0u);
}

TEST_F(CatSwimmingTest, AWeekThatOwesARankRewardOutlivesTheNext) {
    BeginOnline();
    Grant(150);
    Run(1);
    EXPECT_GT(Cat().MyRank(), 0);
    LeaderBoardRecord board = Cat().Board();

    Play("server event-end cat_swim", "server event cat_swim", "run 1");
    EXPECT_EQ(SavedWeeks(), 2u);
    EXPECT_EQ(Cat().Storage().totalScore, 0);
    EXPECT_EQ(Cat().LeaderBoard().GetFirstWeekCanGetReward(), board);
    Grant(200);  // joins the next board only after the old one has paid
    EXPECT_EQ(Cat().MyRank(), 0);

    Play(Format("until node {0} Root/ReceiveButton 10", UINameConst::UICatSwimmingLeaderBoardMain), "run 1");
    Tap(UINameConst::UICatSwimmingLeaderBoardMain, "Root/ReceiveButton");
    Run(2);
    EXPECT_TRUE(board->isFinish);
    EXPECT_GT(Cat().MyRank(), 0) << "It needs no other sardine.";
    Play("server schedule", "run 1");
    EXPECT_EQ(SavedWeeks(), 1u);
}

TEST_F(CatSwimmingTest, WhoHasEnteredTheRanksOfflineFindsTheirRankInTheWindow) {
    BeginOnline();
    Play("server offline on");
    Grant(300);
    Run(1);
    Cat().OpenMain();
    Play("run 3", Format("tap {0} Root/ButtonRank", Main), "run 0.5");
    EXPECT_FALSE(Find(Main, "Root/ButtonRank").Child("Tip").IsActive()) << "They have the score already.";
    LocalServers::Get().Add({.path = "GET /api/leaderboard/mul", .times = 2, .delayMs = 7000});
    const std::string ask = Format("tap {0} Root/ButtonRank", Main);
    // The first answer comes while they wait for the second, and that after the third.
    Play("server offline off", "run 5", ask, "run 5.5", ask, "run 2");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupHintTips)) << "A slow answer is no lost connection.";
    Play("run 3.5", ask, Format("until window {0} 1", UINameConst::UICatSwimmingLeaderBoardMain), "run 2");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupHintTips));
    Play("back", "run 1", "back", "run 1");
    EXPECT_GT(Cat().MyRank(), 0);
}

TEST_F(CatSwimmingTest, ARankingThatStaysOpenOverTheEndShowsThePlaceThatItPays) {
    BeginOnline();
    Grant(300);
    Run(1);
    ASSERT_EQ(Cat().MyRank(), 1);
    Cat().LeaderBoard().OpenMainPopup(Cat().Board());
    Play("run 1", "pause", "clock +300000", "resume", "run 5");
    EXPECT_TRUE(IsOpen(UINameConst::UICatSwimmingLeaderBoardMain));
    EXPECT_GT(Cat().MyRank(), 10) << "The others have swum on.";
}

TEST_F(CatSwimmingTest, WhoHasEnteredTheRanksOfflineIsOnThemAtTheNextStart) {
    BeginOnline();
    LocalServers::Get().Add({.path = "GET /api/leaderboard/mul", .times = -1, .status = 500});
    Grant(150);
    Run(2);
    ASSERT_EQ(Cat().MyRank(), 0);
    LocalServers::Get().ClearFaults();
    RestartGame();
    Play("option board", "server schedule", "run 2");
    EXPECT_GT(Cat().MyRank(), 0);
}

TEST_F(CatSwimmingTest, OtherScoresTakeNoLevelAwayAndPayNoneTwice) {
    BeginWithLevels(100, 200, 400);
    const int coins = Coins();
    Grant(210);
    EXPECT_EQ(Coins(), coins + 11);
    ScheduleLevels(100, 250, 401);
    EXPECT_EQ(Cat().ToNextLevel(), (Progress{110, 301})) << "Nobody climbs to the second level again.";
    Grant(50);
    EXPECT_EQ(Coins(), coins + 11);
    ScheduleLevels(100, 120, 260);
    Cat().SetTempEndTime(0);
    Run(2);
    EXPECT_EQ(Coins(), coins + 111);
}

TEST_F(CatSwimmingTest, AFirstLevelThatHasBecomeCheaperPaysWhoHasItsScore) {
    BeginWithLevels(100, 200, 400);
    const int coins = Coins();
    Grant(60);
    ScheduleLevels(50, 200, 400);
    Grant(1);
    EXPECT_EQ(Coins(), coins + 1);
}

TEST_F(CatSwimmingTest, ALevelThatHasBecomeCheaperPaysWhoeverLooksAtIt) {
    BeginWithLevels(100, 200, 400);
    const int coins = Coins();
    Grant(60);
    ScheduleLevels(50, 200, 400);
    Cat().OpenMain();
    Play("run 3");
    EXPECT_EQ(Coins(), coins + 1);
    ScheduleLevels(50, 60, 400);
    Play("back", "run 2");
    Cat().OpenMain();
    Play("run 3");
    EXPECT_EQ(Coins(), coins + 11);
    EXPECT_EQ(Cat().UncollectedPrizes(), 0);
}

TEST_F(CatSwimmingTest, ASilentServerCostsNoPrize) {
    BeginOnline();
    LocalServers::Get().Add({.path = "GET /api/leaderboard/mul", .times = -1, .status = 500});
    Play("tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome", "until idle", "run 2");
    int coins = Coins();
    Grant(150);
    Run(2);
    EXPECT_EQ(Cat().UncollectedLevels(), 2);
    EXPECT_EQ(Cat().MyRank(), 0);

    Play("server event-end cat_swim", "run 1");
    EXPECT_EQ(Coins(), coins + 60);
    Play("server event cat_swim", "run 1");
    EXPECT_EQ(Coins(), coins + 60);
    EXPECT_EQ(SavedWeeks(), 1u) << "Nobody waits for a board that was never joined.";
}

TEST_F(CatSwimmingTest, FrequentScoreAsksForTheRankingEveryTenSeconds) {
    BeginOnline();
    Grant(150);
    Run(1);
    const int before = LocalServers::Get().CountRequests("/api/leaderboard");
    for (int i = 0; i < 30; ++i) {
        Grant(1);
        Run(1);
    }
    EXPECT_EQ(LocalServers::Get().CountRequests("/api/leaderboard"), before + 3);
}

TEST_F(CatSwimmingTest, ASavedBoardMayLackWhatTheEventKnows) {
    BeginOnline();
    Grant(150);
    Run(1);
    ASSERT_GT(Cat().MyRank(), 0);
    StorageCommonLeaderBoard& saved = *Cat().Board();
    saved.leaderBoardKeyWord = saved.mainPopupAssetPath = "";
    saved.leastStarCount = saved.lastRank = 0;
    saved.rankArgs.Clear();
    RestartGame();
    Play("option board", "server schedule", "run 2");
    EXPECT_GT(Cat().MyRank(), 0);
    EXPECT_TRUE(CommonLeaderBoardUtils::IsStorageWeekInitFromServer(Cat().Board()));

    const LeaderBoardRecord board = Cat().Board();
    Play("server event-end cat_swim", Format("until window {0} 20", UINameConst::UICatSwimmingLeaderBoardMain),
         "run 1");
    Tap(UINameConst::UICatSwimmingLeaderBoardMain, "Root/ReceiveButton");
    Run(2);
    EXPECT_TRUE(board->isFinish);
}

}
