#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "events/kit/SheetTexts.h"
#include "events/ranked/aquarium/FishCultureModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "local/Services.h"
#include "platform/data/Json.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"

using namespace Game;

namespace {

// The first fish cost 50, 80 and 100 shells, and pay 12 energy, 72 coins and 14 energy.
class AquariumTest : public GameTest {
protected:
    static constexpr auto Main = UINameConst::UIFishCultureMain;

    void Begin() {
        GoToBoard();
        Play("option event-join aquarium", "run 1.1");
    }
    static int Coins() { return UserData::Instance().GetRes(UserData::Coin); }
    static void Grant(int shells) { UserData::Instance().AddRes(UserData::FishCultureScore, shells, {}); }
};

TEST_F(AquariumTest, FishMoveInOneAfterTheOtherAndPayAtOnce) {
    Begin();
    const int coins = Coins();
    Grant(135);
    EXPECT_EQ(UserData::Instance().GetRes(UserData::FishCultureScore), 135);
    EXPECT_EQ(Coins(), coins) << "Nobody has seen them yet.";
    Aquarium().Open();
    Play("run 0.5");
    EXPECT_EQ(Aquarium().CountBought(), 1);
    Play("back", "run 0.1");
    EXPECT_TRUE(IsOpen(Main)) << "The first one is still on its way.";

    Play("until node Home/UIPopupReward Root/getRward", "tap Home/UIPopupReward Root/getRward",
         "until aquarium fish = 2 5");
    EXPECT_EQ(Coins(), coins + 72) << "It pays when it moves in, not when its reward is shown.";
    EXPECT_EQ(Aquarium().ToNextFish(), (Progress{5, 100}));
    EXPECT_EQ(Aquarium().Storage().totalScore, 135);
    Play("run 0.5", "back", "run 1");
    EXPECT_FALSE(IsOpen(Main)) << "Nobody has to wait for the others.";
    EXPECT_GT(FlyObjectManager::Instance().EffectRoot().ChildCount(), 0)
        << "What the second one pays flies to the bar.";
}

TEST_F(AquariumTest, WhatTheShellsCouldBuyIsPaidWithoutTheSheetsOfTheRun) {
    Begin();
    const int coins = Coins();
    Grant(140);
    Aquarium().Storage().curScore = 0;  // as if the prices had risen since the last start
    Play("clock +260000", "run 2");
    for (int look = 0; look < 2; ++look) {
        Aquarium().UpdateActivityState();
        EXPECT_EQ(Coins(), coins + 72);
    }
}

TEST_F(AquariumTest, AFishThatTheSheetLacksForAWhileMovesInLaterAndNoOtherTwice) {
    Begin();
    auto& fish = Config::FishCultureConfigManager::Instance().RewardList;
    const std::string all = Platform::WriteJson(std::vector<FishCultureModel::Fish>(fish.begin(), fish.end()));
    auto buy = [](int count) {
        Aquarium().AddScore(10'000, "Debug");
        for (int i = 0; i < count; ++i) Aquarium().BuyFish();
    };
    buy(1);
    SheetTexts::LoseRows(fish, [](const auto& row) { return row.Id == 1 || row.Id == 3; });
    EXPECT_EQ(Aquarium().GetNextFish()->Id, 2);
    buy(2);  // 2 and 4
    fish.Read(all);
    EXPECT_EQ(Aquarium().GetNextFish()->Id, 3);
    EXPECT_EQ(Aquarium().CountBought(), 3);
    buy(7);
    EXPECT_TRUE(Aquarium().Storage().isFinish);
}

TEST_F(AquariumTest, ShellsThatComeAtHomeFlyToTheIconThere) {
    Begin();
    Play("tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn", "until state BackHome", "run 3");
    const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry("Dc_HomeFishCulture");
    ASSERT_TRUE(icon);
    EXPECT_EQ(FlyObjectManager::Instance().FindTarget(UserData::FishCultureScore, nullptr), icon);
}

TEST_F(AquariumTest, ARunThatIsProlongedInItsFarewellSaysGoodbyeOnceMore) {
    Begin();
    for (int seconds : {100'000, 0}) {
        Aquarium().BeginFarewell();
        Play(Format("until window {0} 10", Main), "run 1");
        EXPECT_EQ(Find(Main, "Root/TimeGroup").GetInChildren<Text>().front()->GetText(), "00:00:00");
        Play("back", "run 1");
        ASSERT_FALSE(IsOpen(Main));
        Aquarium().SetTempEndTime(seconds);
        Run(2);
    }
}

// The back key takes the prize of the rank along.
TEST_F(AquariumTest, WhoeverComesBackInTheFarewellSeesTheBoardOnce) {
    constexpr auto Board = "Activity/FishCulture/UIFishCultureBoardMain";
    StartGame(Network::LocalServers);
    Play("option level 20", "option guide-finish", "server event aquarium 28800", "run 2", "clock +14400", "run 2");
    Begin();
    Grant(240);
    Play("clock +7190", "run 10");
    for (int visit = 0; visit < 2; ++visit) {
        Play("option logout", "run 1", "option home", "run 6");
        int shown = 0;
        for (int i = 0; i < 6; ++i) {
            const bool isBoard = IsOpen(Board);
            shown += isBoard;
            Play("back", "run 3");
            EXPECT_FALSE(isBoard && IsOpen("Home/UIPopupActivityUnCollectReward")) << "the board has told of its prize";
        }
        EXPECT_EQ(shown, visit == 0 ? 1 : 0);
    }
}

TEST_F(AquariumTest, ARefusedLeaderBoardCostsNoFishAndNoLaterBoard) {
    StartGame(Network::LocalServers);
    Play("option level 12", "server event aquarium");
    Begin();
    LocalServers::Get().Add({.path = "GET /api/leaderboard/mul", .times = -1, .status = 500});
    const int coins = Coins();
    Grant(200);
    Play("run 2", "server event-end aquarium", "run 2");
    EXPECT_EQ(Coins(), coins + 72);
    Play("server event aquarium", "run 1");
    EXPECT_EQ(Aquarium().GetScore(), 0);
    EXPECT_FALSE(Aquarium().LeaderBoard().GetFirstWeekCanGetReward());
}

}
