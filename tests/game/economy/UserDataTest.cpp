#include "game/economy/UserData.h"

#include "framework/Registry.h"
#include "game/economy/Economy.h"
#include "game/economy/EconomyTest.h"
#include "game/economy/TaskProgress.h"
#include "platform/core/Format.h"
#include "platform/core/Random.h"

using namespace Game;

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class UserDataTest : public EconomyTest {};

TEST_F(UserDataTest, SumsBalanceOverAnyGrantsAndSpendsAndRestarts) {
    const int ids[] = {UserData::Diamond, UserData::Coin,           UserData::Exp,
                       UserData::Energy,  UserData::Fishpond_token, UserData::NoAds};
    std::map<int, int64_t> expected;
    Random dice(7);
    for (int step = 0; step < 2000; ++step) {
        int id = ids[dice.Int(0, std::size(ids))];
        int amount = dice.Int(0, 10) == 0 ? dice.Int(1'000'000'000, 2'147'483'647) : dice.Int(1, 50'000);
        if (dice.Int(0, 2) == 0) {
            Data().AddRes(id, amount, why);
            expected[id] = std::min<int64_t>(expected[id] + amount, 2'147'483'647);
        } else if (Data().CanAfford(id, amount)) {
            Data().ConsumeRes(id, amount, why);
            expected[id] -= amount;
        } else {
            EXPECT_LT(expected[id], amount);
        }
        ASSERT_EQ(Data().GetRes(id), expected[id]) << "resource " << id << ", step " << step;
        if (step % 500 == 499) {
            Storage().Release();
            Restart();
        }
    }
}

TEST_F(UserDataTest, ItemsWaitInTheRewardQueueAndRoomPlacesDoNot) {
    Tables::MergeItemList.Read(R"([{"id": 1, "type": 1}, {"id": 7, "type": 50}])");
    Hear("MERGE_REWARD_REFRESH");
    Data().AddRes(ResList{{1, 2}, {0, 1}, {7, 1}, {7, 1}, {UserData::Coin, 5}}, why);
    EXPECT_EQ(Merge().GetRewardCount(Main), 2);
    EXPECT_EQ(Merge().GetRewardItem(1, Main)->id, 1);
    EXPECT_EQ(SavedHome().activityRoomNodes.Count(), 1u);
    EXPECT_THAT(heard, ElementsAre("MERGE_REWARD_REFRESH:"));
}

TEST_F(UserDataTest, WhatIsEarnedIsAnnouncedUnlessQuiet) {
    Hear("AddCoin");
    Hear("AddRes");
    int earned = 0;
    Data().coinsEarned.Add(UserData::CounterOrder::Other, Unowned([&](int, int count) { earned += count; }));
    Data().AddRes(UserData::Coin, 50, why);
    Data().AddRes(UserData::Coin, 7, why, {.isIgnore = true});
    Frame();
    EXPECT_EQ(earned, 50);
    EXPECT_THAT(heard, ElementsAre("AddCoin: 50 0", "AddRes: 102 50"));
    EXPECT_THAT(changes, ElementsAre(Change{102, 50, 50}, Change{102, 7, 57}));
}

TEST_F(UserDataTest, ASpendTakesNoMoreThanThereIsAndARefusedOneIsNotAnnounced) {
    Data().AddRes(UserData::Diamond, 20, why);
    changes.clear();
    Hear("ConsumeRes");
    taskProgress.Listen({&root, [this](TaskType kind, int id, int count) {
                             heard.push_back(Format("taskProgress: {0} {1} {2}", static_cast<int>(kind), id, count));
                         }});
    Data().ConsumeRes(UserData::Diamond, 30, why);
    Data().ConsumeRes(UserData::Energy, 1'000, why);
    Frame();
    EXPECT_THAT(changes, ElementsAre(Change{101, -20, 0}));
    EXPECT_THAT(heard, ElementsAre("taskProgress: 3 101 30", "ConsumeRes: 101 30"));

    int missing = 0;
    EXPECT_FALSE(Data().CanAfford(UserData::Diamond, 6, missing));
    EXPECT_EQ(missing, 6);
}

TEST_F(UserDataTest, AmountsOfFeaturesLieWithTheirOwners) {
    int hammers = 3;
    Registry<ResourceOwner>::Add({.ids = {UserData::Hammer},
                                  .get = Unowned([&] { return hammers; }),
                                  .add = Unowned([&](int, int count, auto&) { hammers += count; })});
    Data().AddRes(UserData::Hammer, 4, why);
    Data().ConsumeRes(UserData::Hammer, 5, why);
    EXPECT_EQ(hammers, 2);
    EXPECT_EQ(Data().GetRes(UserData::Hammer), 2);
    Data().AddRes(UserData::RaceWin, 1, why);
    EXPECT_TRUE(SavedHome().bag.IsEmpty());
}

TEST_F(UserDataTest, ANewPlayerBeginsWithSomethingOnce) {
    RunOnce();
    Data().ConsumeRes(UserData::Coin, 5, why);
    Storage().Release();
    Restart();
    RunOnce();
    EXPECT_EQ(Data().GetRes(UserData::Coin), 5);
    EXPECT_EQ(Data().GetRes(UserData::Diamond), 30);
    EXPECT_EQ(Data().GetRes(UserData::Energy), 100);
}

TEST(ResDataTest, BrokenRewardsAreLeftOut) {
    ExpectError("is no id and count");
    Log::SetEcho(Log::Level::Silent);
    EXPECT_THAT(ResData::ParseList("101,5;102, 300;"), ElementsAre(ResData{101, 5}, ResData{102, 300}));
    EXPECT_THAT(ResData::ParseList("x,5;101;0;;104,2,9"), ElementsAre(ResData{104, 2}));
    EXPECT_THAT(ResData::ParseList("102,50#201,10"), ElementsAre(ResData{102, 50}, ResData{201, 10}));
    EXPECT_THAT(ResData::ParseList(""), IsEmpty());
    Log::SetEcho(Log::Level::Warning);
}

}
