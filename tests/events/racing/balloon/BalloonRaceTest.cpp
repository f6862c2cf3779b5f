#include <regex>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/racing/balloon/BalloonRacingConfigManager.h"
#include "events/racing/balloon/CarRacingModel.h"
#include "events/racing/balloon/UIBalloonRacingRewardController.h"
#include "game/economy/UserData.h"
#include "game/orders/model/OrderHooks.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "tutorial/GuideSubSystem.h"

using namespace Game;

namespace {

class BalloonRaceTest : public GameTest {
protected:
    static constexpr auto Main = UINameConst::UIBalloonRacingMain;

    static CarRacingModel& Model() { return CarRacingModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static int Coins() { return UserData::Instance().GetRes(UserData::Coin); }

    void Join() {
        GoToBoard();
        GuideSubSystem::Instance().IsTriggerGuide = false;
        EventTrials::StartAndJoin(Model());
    }
    // Lets that many robots finish, and then the player.
    static void FinishBehind(int robots) {
        int target = Model().CurRacing()->Collect;
        for (int seat = 1; seat <= robots; ++seat)
            Model().SetRobotScore(Model().Storage().playerList.IndexOf(Model().Race().InSeat(seat)), target);
        Model().AddScore({target});
    }
    static void WinAndJoin() {
        FinishBehind(0);
        Model().AwardRace();
        Model().JoinRacing();
    }
    static size_t SavedTimelineEntries() {
        size_t entries = 0;
        for (const auto& [key, record] : SavedHome().balloonRacingDic)
            for (const Racer& racer : record->playerList) entries += racer->addScoreList.Count();
        return entries;
    }
    static std::string Words(const char* path) { return std::string(Find(Main, path).Get<Text>()->GetText()); }
};

TEST_F(BalloonRaceTest, AChainWithoutARaceOrItsRobotsIsRefused) {
    StartGame();
    auto& sheets = Config::BalloonRacingConfigManager::Instance();
    sheets.InitConfig();
    EXPECT_EQ(SheetTexts::SlipIn(sheets), "");
    std::vector<int> run{sheets.RaceWithId(SpeedRaceReward::FirstId)->Id};
    while (run.size() < 9) run.push_back(sheets.GetNextConfig(*sheets.RaceWithId(run.back()))->Id);
    EXPECT_THAT(run, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 6, 7));
    SheetTexts::LoseRows(sheets.RobotList, [](const SpeedRaceRobot& robots) { return robots.Id == 4; });
    EXPECT_THAT(SheetTexts::SlipIn(sheets), testing::HasSubstr("row 4: Id is 4, not what another sheet has"));
    SheetTexts::LoseRows(sheets.RewardList, [](const SpeedRaceReward& race) { return race.Id == 3; });
    EXPECT_THAT(SheetTexts::SlipIn(sheets), testing::HasSubstr("row 4: Order is 4, not the next number"));
}

TEST_F(BalloonRaceTest, TheScoreButtonOfTheDebugPanelOnlyAddsWhileTheRunLasts) {
    Join();
    for (const char* score : {"20", "0", "-3"})
        Play("option BalloonRacingScore " + std::string(score), "option SetBalloonRacingScore");
    EXPECT_EQ(Model().Race().Me()->curScore, 20);
    EXPECT_EQ(Model().Storage().totalCollection, 20);
    Play("clock +200000", "option BalloonRacingScore 5", "option SetBalloonRacingScore");
    EXPECT_EQ(Model().Storage().totalCollection, 20);
}

// An operator has listed another run for a while.
TEST_F(BalloonRaceTest, ALossInAnotherRunIsNoNewsOfOneWhoseRaceIsSettled) {
    Join();
    FinishBehind(0);
    EXPECT_TRUE(Model().AwardRace()->isWon);
    EventTrials::Schedule(Model(), {.id = "other"});
    Model().JoinRacing();
    FinishBehind(4);
    EXPECT_TRUE(Model().HasResultWaiting());
    EventTrials::Schedule(Model(), {});
    EXPECT_FALSE(Model().AwardRace());
    EXPECT_EQ(Model().GetCollectNum(), 1);
}

TEST_F(BalloonRaceTest, TheLastPaidPlaceMovesOnAndTheNextOneRepeats) {
    Join();
    EXPECT_EQ(Model().PrizeOf(3), ResList{Model().GetWinReward()}) << "a sheet may let four go on";
    FinishBehind(3);
    EXPECT_FALSE(Model().AwardRace()->isWon);
    Model().JoinRacing();
    EXPECT_EQ(Model().Storage().runRounds, 1);
    EXPECT_EQ(Model().Race().Me()->curScore, 0);

    Run(1);
    int coins = Coins();
    Model().SetRobotScore(1, 100);
    Model().SetRobotScore(2, 100);
    Run(0.1);
    Model().AddScore({100});
    Model().JoinRacing();  // would skip the prize
    EXPECT_EQ(Model().AwardRace()->rank, 2);
    EXPECT_FALSE(Model().AwardRace());
    EXPECT_EQ(Coins(), coins + 60);

    Model().JoinRacing();
    std::vector<int> races;
    for (int win = 0; win < 7; ++win) {
        races.push_back(Model().CurRacing()->Id);
        WinAndJoin();
    }
    EXPECT_EQ(races, (std::vector{2, 3, 4, 5, 6, 7, 6}));
    EXPECT_EQ(Model().Storage().runRounds, 9);
}

TEST_F(BalloonRaceTest, PointsThatAnOldSaveCarriesCountOnceInTheNextRace) {
    Join();
    Model().Storage().nextAddScore = 7;
    WinAndJoin();
    EXPECT_EQ(Model().Race().Me()->curScore, 7);
    WinAndJoin();
    EXPECT_EQ(Model().Race().Me()->curScore, 0);
}

TEST_F(BalloonRaceTest, ARaceCountsForThePacksOnlyFromItsLevelOn) {
    Join();
    EXPECT_TRUE(ActivityManager::Instance().IsOpenedRacingActivity());
    Play(Format("option level {0}", Show("level").As<int>() - 1));
    EXPECT_FALSE(ActivityManager::Instance().IsOpenedRacingActivity());
}

TEST_F(BalloonRaceTest, ItsPicturesAreInMemoryOnlyWhileItRuns) {
    auto isLoaded = [] { return std::ranges::count(Assets::GetAllCachedAtlasName(), "Scene-meadow") > 0; };
    GoToBoard();
    ASSERT_FALSE(isLoaded());
    Join();
    Run(3);
    EXPECT_TRUE(isLoaded());
    Play("clock +172800", "run 3");
    EXPECT_FALSE(isLoaded());
}

TEST_F(BalloonRaceTest, MergesOrdersAndTipsScore) {
    Join();
    std::vector<int> arrived;
    Model().Edition().events.scoreArrived.Listen(Callback<int>(Unowned([&](int share) { arrived.push_back(share); })));
    Play("option cell 30=11005", "option cell 31=11005", "run 2.5", "drag cell 30 31", "run 0.3");
    EXPECT_EQ(Model().Race().Me()->curScore, 2);
    Run(2);

    ServedOrder served{.order = std::make_shared<StorageOrderItem>()};
    served.order->slot = 3;
    served.order->rewardIds.Add(UserData::Coin);
    served.order->rewardNums.Add(280);
    arrived.clear();
    OrderHooks::Instance().tokens.RaiseRange(OrderToken::BalloonRacing, OrderToken::BalloonRacing, served);
    EXPECT_EQ(Model().Race().Me()->curScore, 22);
    Run(2.5);
    EXPECT_EQ(arrived, (std::vector{3, 3, 3, 3, 3, 3, 2}));

    ResList tips;
    OrderHooks::Instance().tip.Raise(served, tips);
    UserData::Instance().AddRes(tips, {});
    EXPECT_EQ(Model().Race().Me()->curScore, 42);

    FinishBehind(3);  // The race is lost before these 100 come, so they count only for the leader board.
    EXPECT_EQ(Model().Race().Me()->curScore, 42);
    EXPECT_EQ(Model().LeaderBoard().Current()->starCount, 142);
}

TEST_F(BalloonRaceTest, NewSheetsMaySwitchTheLeaderBoardOffAndOn) {
    Join();
    const std::string open = Assets::Load<TextAsset>(Config::BalloonRacingConfigManager::path)->text;
    const std::string closed = std::regex_replace(open, std::regex(R"("OpenRank":\s*\w+)"), R"("OpenRank": false)");
    for (const auto& [sheets, isShown] : {std::pair(closed, false), std::pair(open, true)}) {
        Run(0.1);
        EventTrials::Schedule(Model(), {.config = sheets});
        Model().TryOpenMain();
        Run(0.5);
        EXPECT_EQ(Find(Main, "Root").Child("ButtonRank").IsActive(), isShown);
        Play("back", "run 0.5");
    }
}

TEST_F(BalloonRaceTest, AnAnnouncedPrizeIsPaidOnceHoweverHastyThePlayer) {
    GoToBoard();
    const int coins = Coins();
    UIManager::OpenAt<UIBalloonRacingRewardController>(UINameConst::UIBalloonRacingReward,
                                                       {.rewards = {{UserData::Coin, 30}}, .place = 2});
    Play("run 1", "back", "back");
    EXPECT_EQ(Coins(), coins + 30);
}

TEST_F(BalloonRaceTest, ALeaderBoardThatThePlayerHasOpenedDoesNotOpenByItself) {
    constexpr auto board = UINameConst::UIBalloonRacingLeaderBoardMain;
    Join();
    Model().TryOpenMain();
    Run(1);
    Model().LeaderBoard().Current()->leaderBoardId = "entered";
    Play(Format("tap {0} Root/ButtonRank", Main), Format("until window {0} 1", board), "run 1", "back", "run 0.5",
         "back", "run 4");
    EXPECT_FALSE(IsOpen(board));
}

TEST_F(BalloonRaceTest, AnOrderRoundsHalvesToEvenAndBringsAtLeastOne) {
    for (auto [value, coefficient, score] : {std::array{25, 10, 2}, {35, 10, 4}, {0, 10, 1}, {99, 0, 1}}) {
        OrderPoints row;
        row.Coefficient = coefficient;
        EXPECT_EQ(row.ScoreOf(value), score) << value << " / " << coefficient;
    }
}

TEST_F(BalloonRaceTest, ChestsFollowTheirChainAndTheRunsEndPaysThoseLeft) {
    Join();
    for (int win = 0; win < 10; ++win) WinAndJoin();
    int gems = Gems(), coins = Coins();
    Model().ClaimTotalWinReward({});
    EXPECT_EQ(Gems(), gems + 3);
    EXPECT_EQ(Model().WinsToNextChest(), (Progress{7, 3}));
    EXPECT_GT(SavedTimelineEntries(), 0u);

    Play("clock +300000");
    Model().UpdateActivityState();
    Model().UpdateActivityState();
    EXPECT_EQ(Coins(), coins + 2 * 30);  // The second chest repeats; the unfinished race pays nothing.
    EXPECT_EQ(SavedTimelineEntries(), 0u);
}

TEST_F(BalloonRaceTest, ThreeWinsBringAChestAlsoWithoutOneOfTheirGroup) {
    Join();
    Model().Storage().groupId = 9;
    Model().Storage().curWinId = 99;
    for (int win = 0; win < SpeedRaceModel::WinsPerChest; ++win) WinAndJoin();
    const int gems = Gems();
    Model().ClaimTotalWinReward({});
    EXPECT_EQ(Gems(), gems + 3);
}

TEST_F(BalloonRaceTest, TheWindowShowsWhatItShowedLastAndThenCatchesUp) {
    Join();
    Model().AddScore({50});
    Run(0.1);
    Model().TryOpenMain();
    Run(0.3);
    EXPECT_EQ(Words("Root/MiddleGruop/0/Player/TopBubble/NumText"), "0");
    Run(0.5);
    Model().AddScore({25});  // while the balloon rises
    Run(2);
    Play("back", "run 0.5");
    Model().TryOpenMain();
    Run(0.3);
    EXPECT_EQ(Words("Root/MiddleGruop/0/Player/TopBubble/NumText"), "75");
    EXPECT_FLOAT_EQ(Find(Main, "Root/MiddleGruop/0/Player").AnchoredPosition().y, -312 + 527 * 0.75f);
    Model().AddScore({60});
    Run(2);
    EXPECT_EQ(Words("Root/MiddleGruop/0/Player/TopBubble/NumText"), "100") << "more than the winner of a close race";
}

TEST_F(BalloonRaceTest, TheEndingPaysOnceAlsoAfterTheRunAndWithoutItsWindow) {
    Join();
    Run(1);
    int coins = Coins();
    FinishBehind(0);
    Play("clock +172800");
    Model().UpdateActivityState();
    ASSERT_TRUE(Model().TimeCheckRacingEnding() || IsOpen(Main));
    EXPECT_EQ(Coins(), coins + 30);
    EXPECT_EQ(CurrencyGroupManager::Instance().GetShown(UserData::Coin), coins);
    Run(0.6);
    Play("back", "until window Activity/BalloonRacing/UIBalloonRacingOpenBox 0.5");
    EXPECT_EQ(Coins(), coins + 30);
    Play("run 0.6", "back", "run 1.1", "back", "until idle", "run 3");
    Model().UpdateActivityState();
    EXPECT_EQ(Coins(), coins + 30);
    EXPECT_EQ(Model().GetCollectNum(), 1);
    EXPECT_FALSE(IsOpen(Main) || IsOpen(UINameConst::UIBalloonRacingStart));
}

// Par is the time in which an ordinary player, who gathers 400 a day, reaches the target.
TEST_F(BalloonRaceTest, TheShippedRobotsKeepTheirPace) {
    constexpr int draws = 40;
    const double pars[] = {0.8, 1.2, 1.6, 2.2};
    Join();
    const SpeedRaceSheets& sheets = Model().Sheets();
    for (const SpeedRaceReward& race : sheets.RewardList) {
        std::vector<double> paces;
        for (int seat = 1; seat <= RaceRules{}.robots; ++seat) {
            double days = 0;
            for (int draw = 0; draw < draws; ++draw) {
                StorageCommonRacingPlayer robot;
                RobotTimeline::CalRobotScoreChange(0, race.Collect, robot, sheets.RobotList.Find(race.Id)->PlanOf(seat),
                                                   sheets.ScoreList);
                uint64_t end = 0;
                for (const auto& [time, score] : robot.addScoreList) end = time;
                days += static_cast<double>(end) / 86'400'000 / draws;
            }
            paces.push_back(days * 400 / race.Collect);
        }
        std::ranges::sort(paces);
        for (size_t i = 0; i < paces.size(); ++i) EXPECT_NEAR(paces[i], pars[i], pars[i] * 0.15) << "race " << race.Id;
    }
}

}
