#include "ExpectError.h"
#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "framework/SceneHooks.h"
#include "liveops/schedule/ActivityManager.h"
#include "local/Services.h"
#include "platform/data/Json.h"
#include "platform/widgets/Text.h"
#include "protocol/activity.pb.h"
#include "protocol/leaderboard_common.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/WindowTurn.h"

using namespace Game;

namespace {

using Ranks = CommonLeaderBoardUtils;
constexpr const char* BoardWindow = "Samples/LeaderBoard";
const std::string Rows = "Root/Scroll View/Viewport/Content/";
const std::string ListRoute = "GET /api/leaderboard/mul", UploadRoute = "POST /api/leaderboard/mul",
                  QuitRoute = "POST /api/leaderboard/mul_quit";

// Plays on the sample board: 30 players, a threshold of 20, 10 gems for the first three and 3 gems down to rank 10.
class LeaderBoardTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame(Network::LocalServers);
        Play("option guide-finish", "option frame-rate 20", "option ranks-start 3600", "run 0.2");
        ActivityManager::Instance().ParseActivityServerData({});  // no board ends before the first schedule
    }
    static CommonLeaderBoardModel& Model() { return *CommonLeaderBoardModel::GetInstance("SampleLeaderBoard"); }
    static LeaderBoardRecord Record() { return Model().Records().front(); }
    static Local::Services& Server() { return LocalServers::Get(); }
    static int Gems() { return Show("gems").As<int>(); }
    static std::string TextOf(const std::string& path) { return Find(BoardWindow, path).Get<Text>()->GetText(); }
    static Node& View() { return UIManager::Opened<UICommonLeaderBoardMainController>()->GetNode(); }

    void Score(int score) { Play(Format("option ranks-score {0}", score), "run 0.3"); }
    void EndBoard() { Play("clock +3601", "run 0.2"); }
    static Protocol::LeaderboardListItem ListOf(std::vector<int> ranks) {
        Protocol::LeaderboardListItem list;
        for (int rank : ranks) {
            auto& entry = *list.add_leaderboard_entries();
            entry.set_rank(static_cast<uint64_t>(rank));
            entry.set_extra(Format(R"({{"PlayerId":{0},"PlayerName":"P{1}","StarCount":5}})", 7000 + rank, rank));
        }
        return list;
    }
};

}

TEST_F(LeaderBoardTest, ScoreJoinsAtTheThresholdAndRefreshesAtMostEveryTenSeconds) {
    int changes = 0, entered = 0, refreshed = 0;
    EventCommonLeaderBoardScoreChange.Listen(
        Unowned([&](const LeaderBoardRecord& record) { changes += record == Record(); }));
    auto collect = [&](auto call, int score) {
        call(Record(), score, Unowned([&] { ++entered; }), Unowned([&] { ++refreshed; }));
        Run(0.3);
        return Format("{0} {1}", Server().CountRequests(ListRoute), Server().CountRequests(UploadRoute));
    };
    EXPECT_EQ(collect(Ranks::CollectStar, 19), "0 0");
    EXPECT_EQ(collect(Ranks::CollectStar, 1), "1 0");
    EXPECT_TRUE(Ranks::IsStorageWeekInitFromServer(Record()) && Model().GetActiveLeaderBoard() == Record());
    EXPECT_EQ(Ranks::SortController(Record()).PlayerCount(), 30);
    EXPECT_EQ(collect(Ranks::CollectStar, 5000), "2 0");
    EXPECT_EQ(Ranks::SortController(Record()).MyRank(), 1);
    EXPECT_EQ(collect(Ranks::CollectStar, 1), "2 1");
    EXPECT_EQ(collect(Ranks::CollectStarFishCulture, 1), "2 1");
    EndBoard();
    EXPECT_EQ(collect(Ranks::CollectStar, 1), "2 1");
    EXPECT_EQ(Record()->starCount, 5022);
    EXPECT_EQ(Format("{0} {1} {2}", changes, entered, refreshed), "5 1 3");
}

TEST_F(LeaderBoardTest, JoiningGivesUpAfterTenAttemptsAndCanBeTriedAgain) {
    Server().Add({.path = ListRoute, .times = -1, .status = 500});
    Play("option ranks-score 20", "option ranks-score 1", "run 2");
    EXPECT_EQ(Server().CountRequests(ListRoute), 10);
    EXPECT_FALSE(WaitingManager::IsOpen() || Ranks::IsInitFromServer(Record()));
    Server().ClearFaults();
    Score(1);
    EXPECT_FALSE(Ranks::IsInitFromServer(Record())) << "not at every score";
    Run(30);
    Score(1);
    EXPECT_TRUE(Ranks::IsInitFromServer(Record()));
}

// They may score no more before the end.
TEST_F(LeaderBoardTest, WhoCouldNotJoinWithTheirLastScoreJoinsWithTheNextSchedule) {
    Play("server offline on", "run 2");
    Score(20);
    Play("server offline off", "run 2");
    EXPECT_FALSE(Ranks::IsInitFromServer(Record()));
    for (int i = 0; i < 2; ++i) Play("server schedule", "run 0.3");
    EXPECT_TRUE(Ranks::IsInitFromServer(Record()));
    EXPECT_EQ(Server().CountRequests(ListRoute), 1) << "a board that is joined asks no more";
}

TEST_F(LeaderBoardTest, OnlyTheLatestAnswerForTheRightBoardCounts) {
    Record()->starCount = 20;
    Record()->rankArgs.Set("Group", "3");
    Record()->rankArgs.Set("ActivityId", "other");
    EXPECT_EQ(WriteJson(Ranks::GetUniqueArgs(Record())),
              Format(R"({{"ActivityId":"{0}","Group":"3"}})", Record()->activityId.Get()));
    for (const char* answer :
         {"{}", R"({"leaderboards": {"SampleLeaderBoard": {"info": {}}}})",
          R"({"leaderboards": {"SampleLeaderBoard": {"info": {"extra": "old"}, "me": {"leaderboard_id": "9"}}}})"}) {
        Server().SetDocument("leaderboards_answer", answer);
        Task<bool> update = Ranks::ForceUpdateLeaderBoardFromServer(Record());
        Run(0.3);
        EXPECT_TRUE(update.IsDone() && !update.await_resume() && !Ranks::IsInitFromServer(Record())) << answer;
    }
    EXPECT_EQ(Server().CountRequests(QuitRoute), 1);

    Server().SetDocument("leaderboards_answer", "");
    Task<bool> first = Ranks::ForceUpdateLeaderBoardFromServer(Record());
    Task<bool> second = Ranks::ForceUpdateLeaderBoardFromServer(Record());
    Run(0.3);
    EXPECT_TRUE(!first.await_resume() && second.await_resume());
}

TEST_F(LeaderBoardTest, ANewRunKeepsABoardThatOwesItsRewardAndWaitsForIt) {
    EndBoard();
    Play("option ranks-start 3600");
    ASSERT_EQ(Model().Records().size(), 1u);  // The player never joined the first.
    Score(20);
    const LeaderBoardRecord owing = Record();
    LeaderBoardSetup again;
    again.activityId = owing->activityId;
    again.endTime = owing->endTime - 1000;
    Model().CreateStorage(again);
    EXPECT_TRUE(owing->starCount == 20 && owing->maxPlayerCount == 30 && owing->endTime == again.endTime);

    EndBoard();
    const int requests = Server().CountRequests("/api/leaderboard");
    Play("option ranks-start 3600");
    Score(50);
    EXPECT_EQ(Model().GetFirstWeekCanGetReward(), owing);
    EXPECT_EQ(Model().GetActiveLeaderBoard(), nullptr);
    EXPECT_EQ(Server().CountRequests("/api/leaderboard"), requests);
    EXPECT_FALSE(WaitingManager::IsOpen());

    // Nor does that keep another event's board waiting.
    CommonLeaderBoardModel other({.keyWord = "OtherLeaderBoard", .storage = &StorageHome::coinRaceLeaderBoard});
    LeaderBoardSetup setup;
    setup.activityId = "other";
    setup.endTime = APIManager::Now() + 3'600'000;
    setup.maxPlayerCount = 30;
    other.CreateStorage(setup);
    Ranks::CollectStar(other.Records().front(), 1);
    Run(0.3);
    EXPECT_TRUE(Ranks::IsInitFromServer(other.Records().front()));

    ExpectError("keyWord:SampleLeaderBoard");
    CommonLeaderBoardModel twin({.keyWord = "SampleLeaderBoard", .storage = &StorageHome::coinRaceLeaderBoard});
    EXPECT_NE(&Model(), &twin);
}

// An operator has broken off the first run, and the phone knows only the end that it should have had.
TEST_F(LeaderBoardTest, TheNewestOfTwoRunningBoardsCounts) {
    Score(20);
    Play("option ranks-start 3600");
    Score(20);
    const LeaderBoardRecord newest = Model().Records().back();
    EXPECT_NE(newest, Record());
    EXPECT_EQ(Model().GetActiveLeaderBoard(), newest);
    const int quits = Server().CountRequests(QuitRoute);
    SceneHooks::Instance().loggedIn.Raise();
    Run(0.3);
    EXPECT_EQ(Server().CountRequests(QuitRoute), quits) << "The player stays among the same rivals.";
}

TEST_F(LeaderBoardTest, TheRewardIsPaidOnceAndInTheStepThatFinishesTheBoard) {
    Score(5000);
    EndBoard();
    const int gems = Gems();
    const LeaderBoardRecord record = Record();
    ASSERT_TRUE(Model().CanShowUnCollectRewardsUI());
    Run(1);
    EXPECT_TRUE(record->isUpdateFinalData);
    for (const char* hidden : {"Root/PlayButton", "Root/CloseButton", "Root/TimeGroup"})
        EXPECT_FALSE(View().Child(hidden).IsActive()) << hidden;

    Server().Add({.path = QuitRoute, .status = 500});
    Tap(BoardWindow, "Root/ReceiveButton");
    Run(1);
    EXPECT_TRUE(Gems() == gems && !record->isFinish);
    EXPECT_TRUE(UIManager::Opened<UIPopupHintTipsController>()) << "The player learns why.";

    Server().Add({.path = QuitRoute, .delayMs = 2000});
    Tap(BoardWindow, "Root/ReceiveButton");
    Model().CollectReward(record, {});
    UIManager::Opened<UICommonLeaderBoardMainController>()->CloseNow();
    while (!record->isFinish) Run(0.05);
    EXPECT_EQ(Gems(), gems + 10);
    Run(3);
    EXPECT_EQ(Gems(), gems + 10);
    EXPECT_FALSE(Model().CanShowUnCollectRewardsUI());

    record->endTime = APIManager::Now() + 3'600'000;  // the run is prolonged
    Score(5000);
    EXPECT_FALSE(Model().GetActiveLeaderBoard());
    EndBoard();
    EXPECT_FALSE(Model().CanShowUnCollectRewardsUI());
}

TEST_F(LeaderBoardTest, AFinalRankingThatComesLateWaitsUntilTheScreenIsFree) {
    Score(20);
    Server().Add({.path = ListRoute, .times = 2, .delayMs = 8000});
    Ranks::ForceUpdateLeaderBoardFromServer(Record());  // is not the final one
    Record()->endTime = APIManager::Now();
    ASSERT_TRUE(Model().CanShowUnCollectRewardsUI());
    Play("run 6", "option open Samples/Lists", "run 1");
    EXPECT_FALSE(Model().CanShowUnCollectRewardsUI()) << "it is on its way";
    Run(5);
    EXPECT_FALSE(IsOpen(BoardWindow));
    Play("option close Samples/Lists", "run 2");
    EXPECT_TRUE(IsOpen(BoardWindow));
}

TEST_F(LeaderBoardTest, AProlongedBoardPaysTheRankOfItsNewEnd) {
    Score(20);
    EndBoard();
    ASSERT_TRUE(Model().CanShowUnCollectRewardsUI());
    Run(1);
    Server().Add({.path = "/api/activity/res_activity", .status = 503});
    ActivityManager::Instance().FetchNow();
    Run(0.2);
    Tap(BoardWindow, "Root/ReceiveButton");
    Run(1);
    EXPECT_FALSE(Record()->isFinish) << "nobody knows yet whether the run has been prolonged";

    Record()->endTime = APIManager::Now() + 3'600'000;
    Run(1.1);
    EXPECT_TRUE(View().Child("Root/PlayButton").IsActive() && View().Child("Root/TimeGroup").IsActive());
    EXPECT_FALSE(View().Child("Root/ReceiveButton").IsActive());
    Run(5);  // the next answer comes
    Score(1);
    Score(5000);  // is only uploaded, so soon after the last ranking
    EndBoard();
    const int gems = Gems();
    Model().CollectReward(Record(), {});
    Run(1);
    EXPECT_TRUE(Record()->isFinish);
    EXPECT_EQ(Gems(), gems + 10);
}

TEST_F(LeaderBoardTest, AfterARestartNobodyCollectsTheFirstPrizeWithoutTheRanking) {
    Score(20);
    Record()->endTime = APIManager::Now();
    RestartGame();
    const int gems = Gems();
    Server().Add({.path = ListRoute, .times = -1, .status = 500});
    Play("option ranks-open", "run 1");
    EXPECT_GT(Show("ranks")["rank"].As<int>(), 1) << "nor is first on the screen";
    Tap(BoardWindow, "Root/ReceiveButton");
    Run(1);
    EXPECT_EQ(Server().CountRequests(QuitRoute), 0);

    Server().ClearFaults();
    Tap(BoardWindow, "Root/ReceiveButton");
    Run(1);
    EXPECT_TRUE(Record()->isFinish);
    EXPECT_EQ(Gems(), gems);  // The last place wins nothing.
    EXPECT_FALSE(IsOpen(BoardWindow));
}

TEST_F(LeaderBoardTest, ANewBoardAfterALostAnswerPaysTheOldPlace) {
    Score(20);
    EndBoard();
    Model().CanShowUnCollectRewardsUI();
    Run(1);
    RestartGame();
    const std::string args = WriteJson(WriteJson(Ranks::GetUniqueArgs(Record())));
    Server().SetDocument("leaderboards_answer",
                         Format(R"({{"leaderboards": {{"SampleLeaderBoard": {{"info": {{"extra": {0}}},
                                    "me": {{"leaderboard_id": "99", "rank": 1}}}}}}}})",
                                args));
    const int gems = Gems();
    ASSERT_TRUE(Model().CanShowUnCollectRewardsUI());
    Run(1);
    Tap(BoardWindow, "Root/ReceiveButton");
    Run(1);
    EXPECT_TRUE(Record()->isFinish);
    EXPECT_EQ(Gems(), gems) << "The last place wins nothing.";
}

TEST_F(LeaderBoardTest, AnotherBoardInTheAnswerNeverCostsAnUncollectedReward) {
    Score(20);
    EndBoard();
    Server().SetDocument(
        "leaderboards_answer",
        R"({"leaderboards": {"SampleLeaderBoard": {"info": {"extra": "next"}, "me": {"leaderboard_id": "9"}}}})");
    ASSERT_TRUE(Model().CanShowUnCollectRewardsUI());
    Run(1);
    EXPECT_EQ(Server().CountRequests(QuitRoute), 0);
    Server().SetDocument("leaderboards_answer", "");
    EXPECT_TRUE(Model().CanShowUnCollectRewardsUI());
    Run(1);
    EXPECT_TRUE(IsOpen(BoardWindow));
}

TEST_F(LeaderBoardTest, ABoardThatTheServerNeverReturnsPaysTheLastRankAndFreesTheNext) {
    Score(5000);
    EndBoard();
    Server().Add({.path = ListRoute, .times = -1, .status = 500});
    Model().CanShowUnCollectRewardsUI();
    Run(1);
    EXPECT_FALSE(IsOpen(BoardWindow)) << "the server may still find it";

    Play("clock +86400", "run 1", "option ranks-start 3600");
    const int gems = Gems();
    ASSERT_TRUE(Model().CanShowUnCollectRewardsUI());
    Run(1);
    Tap(BoardWindow, "Root/ReceiveButton");
    Run(1);
    EXPECT_EQ(Gems(), gems + 10);
    EXPECT_EQ(Server().CountRequests(QuitRoute), 0);
    Server().ClearFaults();
    Score(50);
    EXPECT_TRUE(Ranks::IsInitFromServer(Record()));
}

TEST_F(LeaderBoardTest, ARewardWhoseWindowNeverComesIsPaidWithoutIt) {
    Score(5000);
    const LeaderBoardRecord record = Record();
    record->activityResList.Add("a file that nobody has");
    ExpectError("can not download");
    record->activityResMd5List.Add("prefabs_activity_lostdefault_1_00000000000000000000000000000000.ab");
    EndBoard();
    const int gems = Gems();
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(Model().CanShowUnCollectRewardsUI()) << "it may still come";
    Play("clock +86400", "run 1");
    EXPECT_TRUE(Model().CanShowUnCollectRewardsUI());
    Run(1);
    EXPECT_TRUE(record->isFinish && !IsOpen(BoardWindow));
    EXPECT_EQ(Gems(), gems + 10);
}

TEST_F(LeaderBoardTest, APlaceOfDaysAgoPaysOnceTheServerCanBeAskedAndBlocksNoTaps) {
    Score(5000);
    const int gems = Gems();
    SaveComparison& save = SaveComparison::Instance();
    save.Doubt(SavedCommon().playerId);
    Server().Add({.path = "/api/profile", .times = -1, .status = 500});
    Play("clock +345600", "run 0.2");
    ActivityManager::Instance().ParseActivityServerData({});
    Run(0.2);
    EXPECT_FALSE(Record()->isFinish) << "nobody has asked the server for the place";

    save.Trust();
    EXPECT_TRUE(WindowTurn::IsTaken()) << "what is new comes after it";
    EXPECT_FALSE(WaitingManager::IsOpen());
    Run(1);
    EXPECT_TRUE(Record()->isFinish && !IsOpen(BoardWindow) && !WindowTurn::IsTaken());
    EXPECT_EQ(Gems(), gems + 10);
}

TEST_F(LeaderBoardTest, OnlyChangedPlayersAreAnnouncedAndRobotsGetTheirNames) {
    auto& ranking = Ranks::SortController(Record());
    std::string announced;
    const CommonLeaderBoardPlayerSortController::Listener listener = Unowned(
        [&](const CommonLeaderBoardPlayer& player) { announced += player.GetAvatarViewState().UserName + " "; });
    ranking.BindRankChangeAction(listener);
    ranking.BindRankChangeAction(listener);
    ranking.UpdateAllPlayerState(ListOf({1, 2, 3, 0}));
    auto list = ListOf({1, 2});
    auto& robot = *list.mutable_leaderboard_entries(1);
    robot.set_extra(R"({"IsFake":true,"StarUpdateTime":77})");
    robot.set_leaderboard_entry_id("abc");
    robot.set_score(41);
    ranking.UpdateAllPlayerState(list);
    EXPECT_EQ(announced, "P1 P2 P3 Robotabc ");
    EXPECT_EQ(ranking.PlayerCount(), 3);
    EXPECT_TRUE(ranking.Players.at(2).GetValue().StarCount == 41 && ranking.Players.at(2).GetUpdateTime() == 0);

    const CommonLeaderBoardPlayer::Card card{false, 1, 2, 7003, "N", 4, 5, AvatarViewState{4, 6, "N", true}};
    EXPECT_EQ(card.ToJson(), R"({"IsFake":false,"StarCount":1,"StarUpdateTime":2,"PlayerId":7003,"PlayerName":"N",)"
                             R"("AvatarIconId":4,"AvatarIconFrameId":5,)"
                             R"("ViewState":{"HeadIconId":4,"HeadIconFrameId":6,"UserName":"N","IsMe":true}})");
    robot.set_extra(card.ToJson());
    EXPECT_FALSE(CommonLeaderBoardPlayer::Card::HandleServerRobotData(robot).ViewState->IsMe);
    robot.set_extra(R"({"PlayerName":"\n","ViewState":{"UserName":"ÄÖÜ\u0007 and more letters than a name has"}})");
    EXPECT_EQ(CommonLeaderBoardPlayer::Card::HandleServerRobotData(robot).ViewState->UserName, "ÄÖÜ and more letter");
}

TEST_F(LeaderBoardTest, TheWindowKeepsItsRowsInOrderAndIsReusedForTheNextBoard) {
    auto rowNames = [] {
        std::string names;
        for (Node* row : View().Child(Rows.substr(0, Rows.size() - 1)).Children())
            if (row->IsActiveSelf()) names += row->Name() + " ";
        return names;
    };
    auto& ranking = Ranks::SortController(Record());
    ranking.UpdateAllPlayerState(ListOf({1, 2}));
    Play("option ranks-open", "run 1");
    EXPECT_EQ(TextOf("Root/TopRanking/2/PlayName/Name"), "P2");
    EXPECT_EQ(TextOf("Root/Locked/Image (1)/Text"), "Score 20 to join the leader board.");
    EXPECT_TRUE(View().Child("Root/NoList").IsActive() && !View().Child("Root/TopRanking/3").IsActive());
    ranking.UpdateAllPlayerState(ListOf({15, 4, 11}));
    EXPECT_EQ(rowNames(), "Rank4 Rank11 Rank15 ");
    EXPECT_EQ(TextOf(Rows + "Rank4/RewardGroup/2/Text"), "15");
    EXPECT_FALSE(View().Child(Rows + "Rank11/RewardGroup/2").IsActive());

    EndBoard();
    Run(1);
    EXPECT_FALSE(View().Child("Root/NoList").IsActive());
    EXPECT_FALSE(View().Child("Root/TimeGroup").IsActive());
    Tap(BoardWindow, "Root/CloseButton");
    Play("option ranks-start 7200", "option ranks-open", "run 2.5");
    EXPECT_EQ(rowNames(), "");
    EXPECT_TRUE(TextOf("Root/TimeGroup/TimeText").starts_with("01:59:5"));

    Score(130);
    Run(1);
    const int myRank = Show("ranks")["rank"].As<int>();
    ASSERT_GT(myRank, 8);
    EXPECT_EQ(TextOf(Format("{0}Rank{1}/My/StarNum", Rows, myRank)), "130");
    EXPECT_FALSE(View().Child("Root/Locked").IsActive() || View().Child("Root/MyRank").IsActive());
    Play(R"(drag Samples/LeaderBoard "Root/Scroll View" 0 -500)", "run 1");
    EXPECT_EQ(TextOf("Root/MyRank/My/RankingNum"), std::to_string(myRank));
}
