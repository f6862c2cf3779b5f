#include "game/rewards/RewardsTest.h"

using namespace Game;

namespace {

using testing::ElementsAre;

TEST_F(RewardsTest, TheBarCountsWhenTheGainLands) {
    Data().AddRes(UserData::Coin, 1'200, why);
    bool landed = false;
    FlyObjectManager::Instance().FlyCurrency({UserData::Coin, 1'200}, {}, [&] { landed = true; });
    Run(0.5);
    EXPECT_EQ(Coins(), "0");
    Run(1);
    EXPECT_TRUE(landed);
    EXPECT_EQ(Coins(), "1,200");

    Data().ConsumeRes(UserData::Coin, 200, why);  // no flight: at once
    Run(0.5);
    EXPECT_EQ(Coins(), "1,000");
}

TEST_F(RewardsTest, AListOfAnyLengthIsGrantedWholeAndShownEightAtATime) {
    ResList rewards;
    for (int i = 1; i <= 19; ++i) rewards.push_back({UserData::Coin, i});
    std::vector<std::string> calls;
    auto& manager = CommonRewardManager::Instance();
    manager.PopCommonReward(rewards, true, why, [&] { calls.push_back("end"); }, [&] { calls.push_back("collect"); });
    manager.PopCommonReward({{UserData::Coin, 1'000}}, true, why, [&] { calls.push_back("second"); });
    EXPECT_EQ(Data().GetRes(UserData::Coin), 1'190);

    for (const char* shown : {"36", "136", "190", "1,190"}) {
        Collect();
        EXPECT_EQ(Coins(), shown);
    }
    EXPECT_THAT(calls, ElementsAre("collect", "end", "second"));
    EXPECT_EQ(PopUp(), nullptr);
    EXPECT_EQ(Data().GetRes(UserData::Coin), 1'190);
}

}
