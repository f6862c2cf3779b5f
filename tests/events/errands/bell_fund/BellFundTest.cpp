#include "GameTest.h"
#include "events/errands/bell_fund/CoinCompetitionModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/data/Json.h"
#include "protocol/activity.pb.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

class BellFundTest : public GameTest {
protected:
    static CoinCompetitionModel& Fund() { return CoinCompetitionModel::Instance(); }
    static int Owned(int id) { return UserData::Instance().GetRes(id); }

    // Its prizes are 5 gems at 100 coins, 50 coins at 200, and 7 gems and 2 energy at 300.
    void Begin(TrialRun run = {}) {
        StartGame();
        EventTrials::RaiseLevelFor(Fund());
        run.config = R"({"coincompetitionconfig": [{"Id": 1, "PreheatTime": 1}],
            "coincompetitionreward": [{"Id": 1, "Score": 100, "RewardId": [101], "RewardNum": [5]},
                                      {"Id": 2, "Score": 200, "RewardId": [102], "RewardNum": [50]},
                                      {"Id": 3, "Score": 300, "RewardId": [101, 201], "RewardNum": [7, 2]}]})";
        EventTrials::Schedule(Fund(), run);
        Play("option gems 0", "option coins 0", "option energy 1000");
    }
    void Earn(int coins) { UserData::Instance().AddRes(UserData::Coin, coins, {}); }
};

TEST_F(BellFundTest, PrizesAreClaimedInTheirOrderAndTheirCoinsCountToo) {
    Begin();
    Earn(99);
    Fund().Claim();
    EXPECT_EQ(Owned(UserData::Diamond), 0);

    Earn(151);
    EXPECT_EQ(Fund().ToNextPrize(), (Progress{250, 100}));
    Fund().Claim();
    EXPECT_EQ(Owned(UserData::Diamond), 5);
    EXPECT_EQ(Fund().ToNextPrize(), (Progress{150, 100}));
    Fund().Claim();
    EXPECT_EQ(Owned(UserData::Coin), 300);
    EXPECT_TRUE(Fund().IsCanClaim());
    Fund().Claim();
    Fund().Claim();
    EXPECT_EQ(Owned(UserData::Diamond), 12);
    EXPECT_TRUE(Fund().IsExchangeAll());
}

TEST_F(BellFundTest, AfterALookItOpensByItselfOnlyForAPrize) {
    Begin();
    Fund().StartActivity();
    auto close = [] { UIManager::Instance().CloseWindow(UINameConst::UICoinCompetitionMain, CloseMode::Destroy); };
    Fund().Open();
    close();
    Earn(99);
    EXPECT_FALSE(Fund().CanShowUI());
    Earn(1);
    EXPECT_TRUE(Fund().CanShowUI());
    close();
    Earn(100);
    EXPECT_FALSE(Fund().CanShowUI()) << "once a day is enough";
}

TEST_F(BellFundTest, AWindowThatTellsTheEndGoesWhenTheRunIsProlonged) {
    constexpr auto isOpen = [] { return IsOpen(UINameConst::UICoinCompetitionMain); };
    Begin({.end = 60});
    Fund().StartActivity();
    Fund().Open();
    Play("clock +61", "run 2");
    EXPECT_TRUE(isOpen());
    EventTrials::Schedule(Fund(), {});
    Run(2);
    EXPECT_TRUE(Fund().IsRunning());
    EXPECT_FALSE(isOpen());
}

TEST_F(BellFundTest, AWindowThatStaysOverTheEndShowsWhatThatHasPaidAsClaimed) {
    Begin({.end = 60});
    Earn(150);
    Fund().StartActivity();
    Fund().Open();
    Play("until texts has 100/100", "clock +61", "run 2");
    EXPECT_NE(WriteJson(Show("texts")).find("\"50/100\""), std::string::npos);
}

TEST_F(BellFundTest, WhatIsNotClaimedIsPaidAtTheEndAsTheRunHadPromised) {
    Begin();
    Earn(300);
    Fund().Claim();
    Play("clock +300000");
    RestartGame();
    ActivityManager::Instance().ParseActivityServerData({});
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Owned(UserData::Diamond), 12);
    EXPECT_EQ(Owned(UserData::Coin), 350);
    EXPECT_EQ(Owned(UserData::Energy), 1002);
}

TEST_F(BellFundTest, APrizeThatChangesBeforeItIsClaimedIsPaidOnce) {
    Begin();
    Earn(100);
    EventTrials::Schedule(Fund(), {.config = R"({"coincompetitionconfig": [{"Id": 1, "PreheatTime": 1}],
        "coincompetitionreward": [{"Id": 1, "Score": 100, "RewardId": [201], "RewardNum": [3]},
                                  {"Id": 2, "Score": 200, "RewardId": [102], "RewardNum": [50]},
                                  {"Id": 3, "Score": 300, "RewardId": [101], "RewardNum": [7]}]})"});
    Fund().Claim();
    Play("clock +300000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Owned(UserData::Energy), 1003);
    EXPECT_EQ(Owned(UserData::Diamond), 0);
}

TEST_F(BellFundTest, AReachedPrizeOutlivesItsRow) {
    Begin();
    Earn(200);
    Fund().Claim();
    EventTrials::Schedule(Fund(), {.config = R"({"coincompetitionconfig": [{"Id": 1, "PreheatTime": 1}],
        "coincompetitionreward": [{"Id": 1, "Score": 100, "RewardId": [101], "RewardNum": [5]}]})"});
    Play("clock +300000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Owned(UserData::Diamond), 5);
    EXPECT_EQ(Owned(UserData::Coin), 250);
}

TEST_F(BellFundTest, APrizeThatBecomesCheaperIsPaidOnce) {
    Begin();
    Earn(50);
    EventTrials::Schedule(Fund(), {.config = R"({"coincompetitionconfig": [{"Id": 1, "PreheatTime": 1}],
        "coincompetitionreward": [{"Id": 1, "Score": 40, "RewardId": [101], "RewardNum": [5]},
                                  {"Id": 2, "Score": 200, "RewardId": [102], "RewardNum": [50]},
                                  {"Id": 3, "Score": 300, "RewardId": [101], "RewardNum": [7]}]})"});
    Fund().Claim();
    EXPECT_EQ(Owned(UserData::Diamond), 5);
    Earn(1);
    Play("clock +300000");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Owned(UserData::Diamond), 5);
}

}
