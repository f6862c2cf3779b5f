#include "ExpectError.h"
#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "events/ranked/league/RecoverCoinModel.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/rewards/CommonRewardManager.h"
#include "local/Services.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/leaderboard_common.pb.h"
#include "sdk/api/APIManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

constexpr auto MainWindow = "Activity/RecoverCoinllllllDefault/UIRecoverCoinMain";
const std::string ListRoute = "GET /api/leaderboard/mul";

// The last places pay 50 energy, 6 gems and 120 coins, the first 110 energy, 15 gems and 240 coins.
class StarLeagueTest : public GameTest {
protected:
    void Begin() {
        StartGame(Network::LocalServers);
        GoToBoard();
        GuideSubSystem::Instance().IsTriggerGuide = false;
        Play("server event star_league");
    }
    void Join() { Play("option event-join star_league", "run 0.5"); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static int Weeks() { return Show("star-league", "weeks").As<int>(); }  // that have not paid

    void Collect() {
        Play("run 1");
        ASSERT_TRUE(League().LeaderBoard().CanShowUnCollectRewardsUI());
        Run(1);
        Tap(MainWindow, "Root/ReceiveButton");
        Run(2);
    }
};

TEST_F(StarLeagueTest, AWeekWithoutTheServerStillPaysItsPlace) {
    Begin();
    LocalServers::Get().Add({.path = ListRoute, .times = -1, .status = 500});
    Join();
    UserData::Instance().AddRes(UserData::RecoverCoinStar, 1, {});
    Run(2);
    EXPECT_EQ(League().GetStar(), 1);
    Play("server event-end star_league", "run 1");
    const int coins = UserData::Instance().GetRes(UserData::Coin);
    UserData::Instance().AddRes(UserData::RecoverCoinStar, 5, {});
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Coin), coins + 5) << "as after a video that has outlasted the week";
    CommonRewardManager::Instance().PopCommonReward({{UserData::RecoverCoinStar, 7}}, Grant::Bought, {});
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Coin), coins + 12) << "they do not wait in the bag";
    EXPECT_EQ(Weeks(), 1);

    LocalServers::Get().ClearFaults();
    const int gems = Gems();
    Collect();
    EXPECT_EQ(Gems(), gems + 6);
    EXPECT_EQ(Weeks(), 0);
    EXPECT_FALSE(League().LeaderBoard().CanShowUnCollectRewardsUI());

    Play("server event-end star_league 3600", "run 1");
    Join();
    EXPECT_TRUE(League().IsRunning());
    EXPECT_FALSE(League().IsStart()) << "A prolonged week does not pay once more.";
}

TEST_F(StarLeagueTest, AWeekThatEndsInAnOutageShowsItsResultWhenTheServerAnswersAgain) {
    Begin();
    Join();
    Play("server event-end star_league 20", "run 1", "server offline on", "run 30");
    EXPECT_FALSE(League().IsStart() || IsOpen(MainWindow));
    Play("server offline off", "run 30");
    EXPECT_TRUE(IsOpen(MainWindow));
}

TEST_F(StarLeagueTest, NewStarsShowInPlaceOfTheTime) {
    Begin();
    Join();
    Run(1);
    const auto& time = *Find(UINameConst::MergeMain, "Root/TaskList/Viewport/Content/Dc_GameRecoverCoin/Root/TimeGroup")
                            .Get<CanvasGroup>();
    for (int i = 0; i < 100 && time.Alpha() < 1; ++i) Run(0.1);
    ASSERT_EQ(time.Alpha(), 1);
    UserData::Instance().AddRes(UserData::RecoverCoinStar, 1, {});
    Run(1.3);  // the icon looks once a second
    EXPECT_EQ(time.Alpha(), 0);
}

TEST_F(StarLeagueTest, StarsCanBeSetToLess) {
    Begin();
    Join();
    UserData::Instance().SetRes(UserData::RecoverCoinStar, 50, {});
    UserData::Instance().SetRes(UserData::RecoverCoinStar, 20, {});
    EXPECT_EQ(League().GetStar(), 20);
}

// As in a save from elsewhere, long after the last league.
TEST_F(StarLeagueTest, AWeekWithoutItsRewardsPaysThoseOfTheSheet) {
    Begin();
    Join();
    Play("option SetStarCount 90000", "run 1", "server event-end star_league", "run 61");
    auto week = League().Storage().storageByWeek.begin()->value;
    week->jsonRewardConfig = "";
    week->leaderBoardKeyWord = "";
    week->activityResList.Clear();
    week->activityResMd5List.Clear();
    Play("server event-drop star_league", "clock +90000");
    RestartGame();
    Play("server schedule");
    const int gems = Gems();
    Collect();
    EXPECT_EQ(Gems(), gems + 15);
}

TEST_F(StarLeagueTest, TheWeekThatIsOnPromisesAndPaysTheRewardsOfAnotherText) {
    Begin();
    Join();
    League().OpenMain();
    Run(1);
    Config::RecoverCoinConfigManager::Instance().RewardList.Read(
        Format(R"([{{"Id":1,"RankMin":1,"RankMax":50,"RewardId":[{0}],"RewardNum":[77]}}])", int{UserData::Diamond}));
    League().InitServerDataFinish();
    Run(1.5);
    const Node& row = Find(MainWindow, "Root/Scroll View/Viewport/Content/Rank30/RewardGroup/1/Text");
    EXPECT_EQ(row.Get<Text>()->GetText(), "77");
    Play("option SetCurWorldEndTime 0", "run 1");
    const int gems = Gems();
    Collect();
    EXPECT_EQ(Gems(), gems + 77);
}

TEST_F(StarLeagueTest, APackOfCardsIsShownInTheBox) {
    Begin();
    Join();
    Play("server event album", "option SetStarCount 1000", "option home", "run 1");
    ASSERT_GT(Show("star-league", "rank").As<int>(), 3);
    Play("option SetCurWorldEndTime 0", "run 1");
    Collect();
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupReward));
}

TEST_F(StarLeagueTest, TheNextWeekBeginsWhenTheLastOneHasPaid) {
    Begin();
    Join();
    Play("option SetStarCount 90000", "run 1", "server event-end star_league", "run 61", "server event star_league",
         "option deco-mend 999", "option doors-furnish", "run 1");
    EXPECT_FALSE(League().CanShowActivityStartUI());
    const int gems = Gems();
    Collect();
    EXPECT_EQ(Gems(), gems + 15);
    Play("until idle");
    EXPECT_TRUE(League().CanShowActivityStartUI());
    EXPECT_EQ(League().GetStar(), 0);
}

TEST_F(StarLeagueTest, AnOpenMapFillsWhenTheServerAnswersAgain) {
    Begin();
    LocalServers::Get().Add({.path = ListRoute, .times = -1, .status = 500});
    Join();
    League().OpenMain();
    Run(15);
    const auto& ranking = CommonLeaderBoardUtils::SortController(League().CurrentWeek());
    EXPECT_EQ(ranking.PlayerCount(), 0);
    LocalServers::Get().ClearFaults();
    Run(11);
    EXPECT_GT(ranking.PlayerCount(), 1);
}

TEST_F(StarLeagueTest, AnOpenMapFillsThoughEachAnswerTakesLong) {
    Begin();
    LocalServers::Get().Add({.path = ListRoute, .times = -1, .delayMs = 12'000});
    Join();
    League().OpenMain();
    Run(25);
    EXPECT_GT(CommonLeaderBoardUtils::SortController(League().CurrentWeek()).PlayerCount(), 1);
}

TEST_F(StarLeagueTest, TheMapAsksForTheRankingOnceInTenSecondsUnlessThereAreNewStars) {
    Begin();
    Join();
    auto requestsOf = [this](const char* before) {
        Play(before);
        const int requests = LocalServers::Get().CountRequests("/api/leaderboard");
        League().OpenMain();
        Play("run 1", "back", "run 0.5");
        return LocalServers::Get().CountRequests("/api/leaderboard") - requests;
    };
    EXPECT_EQ(requestsOf("run 11"), 1);
    EXPECT_EQ(requestsOf("run 7"), 0);
    EXPECT_EQ(requestsOf("run 2"), 1);
    EXPECT_EQ(requestsOf("clock +20000"), 1);
    Play("option SetStarCount 100", "run 0.5");
    EXPECT_EQ(requestsOf("option SetStarCount 101"), 1) << "Only the first of them has asked for the ranking itself.";
}

TEST_F(StarLeagueTest, WhoeverClosesTheNewsThatAllIsDoneIsNotInvitedAtOnce) {
    Begin();
    Play("option deco-mend 999", "option doors-furnish", "run 1");
    ASSERT_TRUE(League().CanShowAllNodeFinishUI());
    Play("run 1", "tap Activity/RecoverCoinllllllDefault/UIPopupRecoverCoinFinish Root/ButtonClose", "run 1");
    EXPECT_FALSE(IsOpen("Activity/RecoverCoinllllllDefault/UIRecoverCoinStart"));
}

TEST_F(StarLeagueTest, TheBackKeyLeavesTheInvitationForLater) {
    Begin();
    Play("option deco-mend 999", "option doors-furnish", "run 1");
    for (int visit = 0; visit < 2; ++visit) {
        ASSERT_TRUE(League().CanShowActivityStartUI());
        Play("run 1", "back", "run 1");
        EXPECT_FALSE(IsOpen("Activity/RecoverCoinllllllDefault/UIRecoverCoinStart"));
        EXPECT_FALSE(League().IsStart());
    }
}

TEST_F(StarLeagueTest, TheMapClosesWithARunThatTheServerCutsShort) {
    Begin();
    for (const char* cut : {"server event star_league", "server event-stop star_league"}) {
        Join();
        League().OpenMain();
        Play("run 60", Format("expect windows has {0}", MainWindow), cut, "run 2");
        EXPECT_FALSE(IsOpen(MainWindow)) << cut;
    }
}

TEST_F(StarLeagueTest, AWeekMayEndBeforeItsRun) {
    Begin();
    constexpr int64_t hour = 3'600'000;
    const int64_t now = APIManager::Now();
    Config::RecoverCoinConfigManager::Instance().TimeList.Read(
        Format(R"([{{"Id":1,"Week":1,"StarTimeSec":"{0}","EndTimeSec":"{1}"}},
                   {{"Id":2,"Week":2,"StarTimeSec":"{2}","EndTimeSec":"{3}"}}])",
               now - hour, now + hour, now + 2 * hour, now + 3 * hour));
    League().InitServerDataFinish();
    Join();
    Run(1);
    const Node& time = Find(UINameConst::MergeMain, "Root/TaskList/Viewport/Content/Dc_GameRecoverCoin/Root/TimeGroup");
    EXPECT_THAT(time.Child<Text>("TimeText").GetText(), testing::StartsWith("59:")) << "of the week, not of the run";
    Play("option SetCurWorldEndTime 1", "run 2");
    EXPECT_TRUE(League().IsRunning());
    EXPECT_FALSE(League().IsStart());

    // Whoever collects on the board sees the prize and then goes home.
    Collect();
    EXPECT_EQ(SceneFsm::Current(), StatusType::Game);
    Play("tap Home/UIPopupReward Root/getRward", "until state BackHome", "until idle");
    EXPECT_EQ(Weeks(), 0);
    EXPECT_NEAR(League().SecondsToNextWeek(), 7200, 60);
    Play("option SetCurWorldStartTime 1", "run 2");
    EXPECT_EQ(League().ThisWeek().week, 2);
}

TEST_F(StarLeagueTest, EachRunMayNumberItsWeeksFromOneOn) {
    Begin();
    auto joinFirstWeek = [this] {
        const int64_t now = APIManager::Now(), minute = 60'000;
        Config::RecoverCoinConfigManager::Instance().TimeList.Read(
            Format(R"([{{"Id":1,"Week":1,"StarTimeSec":"{0}","EndTimeSec":"{1}"}}])", now - minute, now + minute));
        League().InitServerDataFinish();
        Play("option event-join star_league", "run 0.5");
        EXPECT_TRUE(League().IsStart());
    };
    joinFirstWeek();
    Play("option SetStarCount 90000", "run 1", "server event-end star_league", "run 61");
    Collect();
    Play("until idle", "server event star_league", "run 1");
    joinFirstWeek();
    EXPECT_EQ(League().GetStar(), 0);
}

// The second one would never come: its record is that of the first.
TEST_F(StarLeagueTest, WeeksThatShareANumberAreRefused) {
    StartGame();
    auto isTaken = [](int secondWeek) {
        return League().Info().loadSheets(Format(R"({{"recovercointimeconfig":[
            {{"Id":1,"Week":1,"StarTimeSec":"1000","EndTimeSec":"2000"}},
            {{"Id":2,"Week":{0},"StarTimeSec":"2000","EndTimeSec":"3000"}}]}})",
                                                 secondWeek));
    };
    EXPECT_TRUE(isTaken(2));
    EXPECT_FALSE(isTaken(1));
    EXPECT_FALSE(isTaken(0));
    EXPECT_EQ(Config::RecoverCoinConfigManager::Instance().TimeList.Count(), 2u);
}

TEST_F(StarLeagueTest, AWeekThatStillOwesItsPrizeIsNotTheOneOfTheNextRunWithItsNumber) {
    Begin();
    auto beginFirstWeek = [] {
        const int64_t now = APIManager::Now(), minute = 60'000;
        Config::RecoverCoinConfigManager::Instance().TimeList.Read(
            Format(R"([{{"Id":1,"Week":1,"StarTimeSec":"{0}","EndTimeSec":"{1}"}}])", now - minute, now + minute));
        League().InitServerDataFinish();
    };
    beginFirstWeek();
    Join();
    Play("option SetStarCount 90000", "run 1", "server event-end star_league", "run 61", "server event star_league");
    beginFirstWeek();
    EXPECT_FALSE(League().IsStart());
    const int gems = Gems();
    Collect();
    EXPECT_EQ(Gems(), gems + 15);
    Join();
    EXPECT_TRUE(League().IsStart());
    EXPECT_EQ(League().GetStar(), 0);
}

TEST_F(StarLeagueTest, AWeekShowsItsResultThoughAnUpdateHasRenamedItsFiles) {
    Begin();
    Join();
    Play("option SetStarCount 90000", "run 1");
    auto week = League().Storage().storageByWeek.begin()->value;
    week->activityResList.Add("prefabs/activity/renamed.ab");
    week->activityResMd5List.Add("prefabs_activity_renamed_1_00000000000000000000000000000000.ab");
    RestartGame();
    Play("clock +60", "option board", "server event-end star_league", "run 61");
    const int gems = Gems();
    Collect();
    EXPECT_EQ(Gems(), gems + 15);
}

TEST_F(StarLeagueTest, OrderCardsInSightShowStarsOnlyWhileTheyPayThem) {
    Begin();
    auto icon = [] {
        const BaseOrderArea* card = BaseOrderController::Instance()->GetOrderAreaByIndex(0);
        return card->GetCellTransform(0)->Child<Image>("Icon").GetSprite();
    };
    EXPECT_EQ(icon(), UserData::GetResourceIcon(UserData::Coin));
    Join();
    Run(1);
    EXPECT_EQ(icon(), UserData::GetResourceIcon(UserData::RecoverCoinStar));
    Play("server event-end star_league", "run 2");
    EXPECT_EQ(icon(), UserData::GetResourceIcon(UserData::Coin));
}

TEST_F(StarLeagueTest, WhatIsNoValidRecordIsNotOnTheMap) {
    Begin();
    Join();
    auto record = std::make_shared<StorageCommonLeaderBoard>();
    record->starCount = 50;
    Protocol::LeaderboardListItem list;
    for (const char* card : {R"({"PlayerId":7001,"PlayerName":"Ada","StarCount":90,"StarUpdateTime":5})",
                             R"({"PlayerId":7002,"PlayerName":"Bo","StarCount":90,"StarUpdateTime":4})",
                             R"({"PlayerId":7002,"PlayerName":"Bo","StarCount":90,"StarUpdateTime":4})",
                             R"({"PlayerName":"Nobody"})", R"({"PlayerId":7003,"StarCount":-4})", "[]", "", "SELECT"})
        list.add_leaderboard_entries()->set_extra(card);
    ExpectError("a player's card");
    League().LeaderBoard().ShowRanking(record, list);
    auto& ranking = CommonLeaderBoardUtils::SortController(record);
    EXPECT_EQ(ranking.PlayerCount(), 3);
    EXPECT_EQ(ranking.Players.at(1).GetValue().PlayerName, "Bo") << "who had the stars first";
    EXPECT_EQ(ranking.MyRank(), 3);
    record->starCount = 91;
    ranking.RankByScore();
    EXPECT_EQ(ranking.MyRank(), 1);
}

TEST_F(StarLeagueTest, NobodyIsFirstBeforeTheOthersAreKnown) {
    Begin();
    LocalServers::Get().Add({.path = ListRoute, .times = -1, .status = 500});
    Join();
    League().OpenMain();
    Run(1);
    UserData::Instance().AddRes(UserData::RecoverCoinStar, 1, {});
    Run(1);
    EXPECT_EQ(CommonLeaderBoardUtils::SortController(League().CurrentWeek()).MyRank(), 0);
    EXPECT_TRUE(Find(MainWindow, "Root/NoList").IsActive());
    LocalServers::Get().ClearFaults();
    Run(40);
    EXPECT_EQ(League().MyRank(), 30);
}

TEST_F(StarLeagueTest, ATrialWithRobotsNeedsNoServer) {
    Begin();
    Play("option UseRobot on");
    Join();
    Play("option SetStarCount 100", "run 1");
    EXPECT_EQ(League().MyRank(), 1);
    Play("clock +500000", "run 1", "server schedule", "option open " + std::string(MainWindow), "run 1", "back",
         "run 1");
    League().OpenMain();
    EXPECT_EQ(League().MyRank(), 30);
    const int gems = Gems(), requests = LocalServers::Get().CountRequests("/api/leaderboard");
    Play("back", "run 1", "server event-end star_league");
    Collect();
    EXPECT_EQ(Gems(), gems + 6);
    EXPECT_EQ(LocalServers::Get().CountRequests("/api/leaderboard"), requests);
}

}
