#include "GameTest.h"
#include "events/errands/tombola/CoinSpinModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "platform/scene/Node.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class CoinSpinTest : public GameTest {
protected:
    static CoinSpinModel& Tombola() { return CoinSpinModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }

    // Spins cost 50, 100 and then 200 coins. A wheel has a field with 1 gem, one with 10 gems, and two with 100 gems
    // that no single spin wins. Its box holds 1,000 gems.
    void Begin() {
        StartGame();
        EventTrials::RaiseLevelFor(Tombola());
        std::string wheels;
        for (int wheel = 1; wheel <= 3; ++wheel)
            wheels += Format(R"({0}{{"Id": {1}, "SpinIndex": {1}, "GroupId": 1, "RewardId": [1, 2, 3, 3],)"
                             R"("RewardWeight": [10, 10, 0, 0], "EndRewardId": [101], "EndRewardNum": [1000]}})",
                             wheels.empty() ? "" : ",", wheel);
        const std::string rest = R"("coinspinconfig": [{"Id": 1, "PreheatTime": 1}],
            "coinspinconsume": [{"Id": 1, "Index": 1, "ConsumeNum": 50, "GroupId": 1},
                {"Id": 2, "Index": 2, "ConsumeNum": 100, "GroupId": 1},
                {"Id": 3, "Index": 3, "ConsumeNum": 200, "GroupId": 1}],
            "coinspinreward": [{"Id": 1, "RewardId": [101], "RewardNum": [1]},
                {"Id": 2, "RewardId": [101], "RewardNum": [10]}, {"Id": 3, "RewardId": [101], "RewardNum": [100]}])";
        text = "{" + rest + R"(, "coinspinstage": [)" + wheels + "]}";
        EventTrials::Schedule(Tombola(), {.config = text});
        Play("option gems 0");
        Tombola().Storage().coinSpinNum = 0;
    }
    std::string text;
};

TEST_F(CoinSpinTest, CoinsBringSpinsAtRisingPrices) {
    Begin();
    UserData::Instance().AddRes(UserData::Coin, 49, {});
    EXPECT_EQ(Tombola().GetCoinSpinNum(), 0);
    UserData::Instance().AddRes(UserData::Coin, 501, {});  // 50 + 100 + 200 + 200
    EXPECT_EQ(Tombola().GetCoinSpinNum(), 4);
    EXPECT_EQ(Tombola().ToNextSpin(), (Progress{0, 200}));
}

TEST_F(CoinSpinTest, EachFieldIsWonOnceAndTheLastOnesTogetherWithTheBox) {
    Begin();
    EXPECT_FALSE(Tombola().UseCoinSpin()) << "without a spin";
    for (int gems : {1, 10}) {
        Tombola().Storage().coinSpinNum = 1;
        EXPECT_TRUE(Tombola().UseCoinSpin());
        EXPECT_TRUE(gems == 10 ? Gems() == 11 : Gems() == 1 || Gems() == 10);
    }
    Tombola().Storage().coinSpinNum = 1;
    EXPECT_TRUE(Tombola().UseCoinSpin());
    EXPECT_EQ(Gems(), 111) << "what has no weight comes when nothing else is left";
    Tombola().Storage().coinSpinNum = 2;
    std::optional<CoinSpinModel::Spin> last = Tombola().UseCoinSpin();
    EXPECT_TRUE(last->isForAll);
    EXPECT_EQ(Gems(), 1211);
    EXPECT_EQ(Tombola().GetCoinSpinNum(), 1);
    EXPECT_EQ(Tombola().CurrentWheel(), 2);

    Tombola().Storage().coinSpinNum = 9;
    Tombola().UseCoinSpin();
    Tombola().UseCoinSpin();
    EXPECT_EQ(Gems(), 3633);
    EXPECT_EQ(Tombola().GetCoinSpinNum(), 1);
    EXPECT_FALSE(Tombola().UseCoinSpin()) << "after the third wheel";
    UserData::Instance().AddRes(UserData::Coin, 1000, {});
    EXPECT_EQ(Tombola().GetCoinSpinNum(), 1);
}

// Every prize is 7 coins.
TEST_F(CoinSpinTest, TheCountersDoNotTellAPrizeBeforeTheWheelStops) {
    Begin();
    const size_t prizes = text.find("coinspinreward");
    for (size_t at = prizes; (at = text.find("[101]", at)) < text.find("coinspinstage"); ++at)
        text.replace(at, 5, "[102]");
    for (const std::string count : {"[1]", "[10]", "[100]"})
        text.replace(text.find(count, prizes), count.size(), "[7]");
    EventTrials::Schedule(Tombola(), {.end = 7200, .config = text});
    Tombola().Storage().coinSpinNum = 1;
    Tombola().TryOpenMain();
    Play("run 1", "tap Activity/CoinSpin/UICoinSpinMain Root/SpinButton", "run 1");
    EXPECT_EQ(Tombola().ToNextSpin().have, 7) << "the player's already";
    Play("expect texts has 0/50", "run 3", "expect texts has 7/50");
}

// The boxes hold an unknown thing beside their gems. The player has won the first field.
TEST_F(CoinSpinTest, AnUnknownPrizeCostsNoOther) {
    Begin();
    for (size_t box = 0; (box = text.find(R"([101], "EndRewardNum": [1000])", box)) != text.npos; ++box)
        text.replace(box, 29, R"([999999, 101], "EndRewardNum": [1, 1000])");
    Tombola().Storage().getRewards.GetOrAdd(0)->getRewards.Add(0);
    EventTrials::Schedule(Tombola(), {.end = 7200, .config = text});
    Tombola().Storage().coinSpinNum = 3 + 4;
    EXPECT_EQ(Tombola().UseCoinSpin()->box, (ResList{{101, 1000}}));
    EXPECT_EQ(Gems(), 10 + 100 + 100 + 1000);
    Tombola().UseCoinSpin();
    EXPECT_EQ(Gems(), 1210 + 1211);
}

// The likeliest of the first two fields is the first.
TEST_F(CoinSpinTest, SpinsThatAreLeftAtTheEndAreNotLost) {
    Begin();
    const struct {
        int spins, coins, gems;
    } cases[] = {{1, 0, 0}, {1, 5, 1}, {2, 5, 11}, {5, 5, 1211 + 1}, {99, 5, 3633}};
    for (int run = 0; const auto& row : cases) {
        SCOPED_TRACE(row.spins);
        EventTrials::Schedule(Tombola(), {.id = std::to_string(++run), .config = text});
        Play("option gems 0");
        Tombola().Storage().coinSpinNum = row.spins;
        Tombola().Storage().coinTotalNum = row.coins;  // none tells that the player has never met the run
        Tombola().SetTempEndTime(0);
        Run(2);
        EXPECT_EQ(Gems(), row.gems);
    }
    Play("expect texts has \"Still Yours\"");
}

}
