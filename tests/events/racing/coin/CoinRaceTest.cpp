#include <regex>
#include <string>
#include <vector>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/racing/coin/CoinRaceRacingConfigManager.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/rounds/RaceChain.h"
#include "game/economy/UserData.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class CoinRaceTest : public GameTest {
protected:
    static CoinRaceRacingModel& Dash() { return CoinRaceRacingModel::Instance(); }
    static StorageCoinRaceRacing& Record() { return Dash().Storage(); }

    void Join() {
        StartGame();
        EventTrials::StartAndJoin(Dash());
    }
    static void RunHome() { Dash().AddScore(Dash().CurRacing()->Collect); }
    static void LetRobotsWin(int robots) {
        for (int seat = 1; seat <= robots; ++seat)
            Dash().SetRobotScore(Record().playerList.IndexOf(Dash().Race().InSeat(seat)), 5000);
    }
    void KillAndReturn() {
        QuitGame();
        StartGame();
        EventTrials::Schedule(Dash(), {});
    }
    static size_t TimelineEntries() {
        size_t count = 0;
        for (const auto& [run, record] : SavedHome().coinRaceRacingDic)
            for (const Racer& racer : record->playerList) count += racer->addScoreList.Count();
        return count;
    }
    static constexpr int withoutAlbum = 10;  // The energy that the first place's pack of cards turns into.
    static int Energy() { return UserData::Instance().GetRes(UserData::Energy); }
};

TEST_F(CoinRaceTest, CoinsAndLeagueStarsAreSteps) {
    StartGame();
    EventTrials::RaiseLevelFor(Dash());
    EventTrials::Schedule(Dash(), {});
    UserData::Instance().AddRes(UserData::Coin, 7, {});
    EXPECT_EQ(Record().totalCollection, 7);
    Dash().JoinOrInitRacing();
    EXPECT_EQ(Record().totalCollection, 0);
    UserData::Instance().AddRes(UserData::Coin, 40, {});
    UserData::Instance().coinsEarned.Raise(UserData::RecoverCoinStar, 2);
    EXPECT_EQ(Dash().ToTarget().Text(), "42/330");
    EXPECT_EQ(Dash().LeaderBoard().Current()->starCount, 49);
}

TEST_F(CoinRaceTest, WhoeverHasNoRacesOfTheirGroupRunsThoseOfAnother) {
    StartGame();
    auto& sheets = Config::CoinRaceRacingConfigManager::Instance();
    sheets.InitConfig();
    sheets.CoinRaceRacingRewardList.Read(
        R"([{"Id": 1, "GroupId": 2, "RobotId": 1, "Order": 1, "Collect": 90, "RewardRank": 3}])");
    EXPECT_EQ(SheetTexts::SlipIn(sheets), "");
    for (int group : {0, 1, 2}) EXPECT_TRUE(RaceChain(sheets.CoinRaceRacingRewardList, group).Find(1)) << group;
    sheets.CoinRaceRacingRewardList.Read(
        R"([{"Id": 1, "GroupId": 1, "RobotId": 1, "Order": 1, "Collect": 90, "RewardRank": 3},
            {"Id": 4, "GroupId": 2, "RobotId": 1, "Order": 1, "Collect": 90, "RewardRank": 3},
            {"Id": 1, "GroupId": 2, "RobotId": 1, "Order": 2, "Collect": 90, "RewardRank": 3}])");
    EXPECT_EQ(SheetTexts::SlipIn(sheets), "") << "only within a group each race needs an id of its own";
    EXPECT_EQ(RaceChain(sheets.CoinRaceRacingRewardList, 2).First()->Id, 4);
    sheets.CoinRaceRacingRewardList.Read("[]");
    EXPECT_EQ(SheetTexts::SlipIn(sheets), "coinraceracingreward has no rows");
}

TEST_F(CoinRaceTest, ALostRaceIsRunAgainAndAWonOneLeadsOn) {
    Join();
    int energy = Energy();
    LetRobotsWin(3);
    EXPECT_EQ(TimelineEntries(), 0u);
    EXPECT_FALSE(Dash().TakeResult()->isWon);
    EXPECT_EQ(Energy(), energy);
    Dash().JoinOrInitRacing();
    EXPECT_EQ(Record().runRounds, 1);

    LetRobotsWin(2);
    Play("clock +1");  // A robot who arrives with the player comes after them.
    RunHome();
    EXPECT_EQ(Dash().TakeResult()->rank, 2);
    EXPECT_FALSE(Dash().TakeResult());
    EXPECT_EQ(Energy(), energy + 10);
    Dash().JoinOrInitRacing();
    EXPECT_EQ(Record().runRounds, 2);
    EXPECT_EQ(Dash().CurRacing()->Order, 2);
    EXPECT_EQ(Record().rewardList.Get(1), 3);
}

TEST_F(CoinRaceTest, TheLastWinEndsTheRacesButNotTheLeaderBoard) {
    Join();
    for (int race = 0; race < 4; ++race) {
        Dash().JoinOrInitRacing();
        RunHome();
        Dash().TakeResult();
    }
    EXPECT_TRUE(Dash().IsAllDone());
    EXPECT_FALSE(Dash().CanJoin() || Dash().ShowRedPoint() || Dash().CanShowJoinRacing());
    EXPECT_TRUE(Dash().ShowEntrance());
    int coins = Dash().LeaderBoard().Current()->starCount;
    Dash().AddScore(5);
    EXPECT_EQ(Dash().LeaderBoard().Current()->starCount, coins + 5);

    Record().rewardList.Add(9, 1);  // Races need not count from 1.
    Dash().TryOpenMain();
    Run(0.5);
    int rosettes = 0;
    for (const Node* child : Find(UINameConst::UICoinRaceRacingEnd, "Root/RewardGroup/1-6").Children())
        rosettes += child->IsActive() && child->Child("1").IsActive();
    EXPECT_EQ(rosettes, 5);
}

TEST_F(CoinRaceTest, ThePrizeSurvivesAKillAtAnyStepOfTheEnding) {
    Join();
    int energy = Energy();
    RunHome();
    KillAndReturn();
    EXPECT_EQ(Energy(), energy + withoutAlbum);
    Dash().JoinOrInitRacing();
    RunHome();
    energy = Energy();
    Dash().TryOpenMain();
    Play("run 0.3", "back", "run 0.3");
    EXPECT_TRUE(IsOpen(UINameConst::UICoinRaceRacingMain));
    KillAndReturn();
    EXPECT_EQ(Energy(), energy);
    Dash().JoinOrInitRacing();
    EXPECT_EQ(Record().runRounds, 3);
}

TEST_F(CoinRaceTest, ARaceThatIsWonJustBeforeTheEndIsToldByItsOwnWindow) {
    Join();
    int energy = Energy();
    Play("run 2", "option open Common/UIPopupNotice");
    RunHome();
    Dash().SetTempEndTime(-1);
    Play("run 3");
    EXPECT_EQ(Energy(), energy + withoutAlbum);
    Play("back", "until window Activity/CoinraceRacing/UICoinraceRacingMain 5",
         "until window Activity/CoinraceRacing/UICoinraceRacingOpenBox 5");
    EXPECT_EQ(Energy(), energy + withoutAlbum);
    Dash().UpdateActivityState();
    EXPECT_EQ(Energy(), energy + withoutAlbum);
}

TEST_F(CoinRaceTest, ARaceThatIsWonWhileItsWindowClosesIsToldByTheNextOne) {
    Join();
    Dash().TryOpenMain();
    Run(1.5);
    UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICoinRaceRacingMain)->AnimCloseWindow();
    Run(0.04);
    RunHome();
    Play("until window Activity/CoinraceRacing/UICoinraceRacingOpenBox 10");
}

TEST_F(CoinRaceTest, AWinWithoutAPrizeHasNoChest) {
    Join();
    std::string text = Assets::Load<TextAsset>(Config::CoinRaceRacingConfigManager::path)->text;
    text = std::regex_replace(text, std::regex(R"("Reward(Type|Number)1":\s*\[[^\]]*\])"), R"("Reward$011": [])");
    Run(0.1);
    EventTrials::Schedule(Dash(), {.config = text});
    Dash().TryOpenMain();
    Run(2);
    RunHome();
    Play("until window Activity/CoinraceRacing/UIPopupCoinraceRacingStart 6");
    EXPECT_EQ(Record().rewardList.Get(1), 1);
}

// New sheets pay only two places, after the player was third.
TEST_F(CoinRaceTest, AWonPlaceStaysWonAlsoBetweenTheRaces) {
    Join();
    LetRobotsWin(2);
    Play("clock +1");
    RunHome();
    std::string text = Assets::Load<TextAsset>(Config::CoinRaceRacingConfigManager::path)->text;
    text = std::regex_replace(text, std::regex(R"("RewardRank":\s*3)"), R"("RewardRank": 2)");
    EventTrials::Schedule(Dash(), {.config = text});
    EXPECT_TRUE(Dash().TakeResult()->isWon);
    Dash().JoinOrInitRacing();
    EXPECT_EQ(Dash().CurRacing()->Order, 2);
    EXPECT_EQ(Dash().CurRacing()->RewardRank, 2);
}

TEST_F(CoinRaceTest, AnAbsentPlayerLosesToTheFirstThree) {
    Join();
    Play("clock +80000");
    Dash().CheckRobotScoreUpdate();
    EXPECT_EQ(Record().doneList.Count(), 3u);
    EXPECT_GE(Dash().TakeResult()->rank, 3);
    EXPECT_EQ(TimelineEntries(), 0u);
}

}
