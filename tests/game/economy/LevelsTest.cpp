#include "game/economy/EconomyTest.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/FunctionUnlock.h"
#include "sdk/storage/records/Common.h"

using namespace Game;

namespace {

using testing::ElementsAre;

class LevelsTest : public EconomyTest {
protected:
    LevelsTest() {
        Tables::LevelList.Read(
            R"([{"lv": 1, "xp": 10}, {"lv": 2, "xp": 20}, {"lv": 3, "xp": 100, "reward": [1, 2], "amount": [2, 1]},
            {"lv": 4, "xp": 120}, {"lv": 5, "xp": 200}])");
        Tables::InitFlag = true;
    }
    ~LevelsTest() override { Tables::InitFlag = false; }
    static ExperenceModel& Levels() { return ExperenceModel::Instance(); }
};

TEST_F(LevelsTest, EachLevelCostsItsExperienceAndPaysItsRewards) {
    EXPECT_EQ(Levels().GetLevel(), 1);  // of a new save
    SavedHome().level = 3;
    std::vector<int> raised;
    Levels().levelRaised.Add(LevelRaisedOrder::Other, Unowned([&](int level) { raised.push_back(level); }));
    Data().AddRes(UserData::Exp, 99, why);
    Levels().LevelUp();
    EXPECT_EQ(Levels().GetLevel(), 3);
    Data().AddRes(UserData::Exp, 151, why);
    for (int i = 0; i < 3; ++i) Levels().LevelUp();
    EXPECT_EQ(Levels().GetLevel(), 5);
    EXPECT_EQ(Levels().GetExp(), 30);
    EXPECT_THAT(raised, ElementsAre(4, 5));
    EXPECT_EQ(Merge().GetRewardCount(Main), 3);

    Data().AddRes(UserData::Exp, 1'000, why);
    EXPECT_FALSE(Levels().IsCanLevelUp());  // the top
    EXPECT_EQ(Levels().GetCurrentLevelTotalExp(), -1);
}

TEST_F(LevelsTest, FeaturesOpenAtTheirLevelAndNotBeforeTheTablesAreRead) {
    using Type = FuncUnlockType;
    Tables::InitFlag = false;
    SavedHome().level = 50;
    EXPECT_FALSE(FunctionUnlock::IsOpen(Type::GameStore));
    Tables::InitFlag = true;
    EXPECT_TRUE(FunctionUnlock::IsOpen(Type::GameStore));
    // shop_unlock is 4, continue_recharge_unlock 11.
    const struct {
        int level;
        bool soon, shop, last;
    } cases[] = {{1, false, false, false},
                 {2, true, false, false},
                 {4, true, true, false},
                 {10, true, true, false},
                 {11, true, true, true}};
    for (const auto& row : cases) {
        SavedHome().level = row.level;
        EXPECT_EQ(FunctionUnlock::IsUnlockSoon(Type::GameStore), row.soon) << row.level;
        EXPECT_EQ(FunctionUnlock::IsOpen(Type::GameStore), row.shop) << row.level;
        EXPECT_EQ(FunctionUnlock::IsOpen(Type::ContinueRecharge), row.last) << row.level;
    }
}

TEST_F(LevelsTest, TheMultiplierGoesRoundAndUnlocksByLevelOrPayment) {
    auto& torrent = EnergyTorrentModel::Instance();
    std::vector<int> steps;
    for (int i = 0; i < 4; ++i) {
        steps.push_back(torrent.GetMultiply());
        torrent.SetMultiply();
    }
    EXPECT_THAT(steps, ElementsAre(1, 2, 4, 1));
    torrent.ReSeStateX8();
    EXPECT_EQ(torrent.GetMultiply(), 2) << "the end of the eightfold time concerns nobody else";
    torrent.SetMultiplyX8();
    torrent.ReSeStateX8();
    EXPECT_EQ(torrent.GetMultiply(), 4);
    torrent.SetMultiplyX8();
    torrent.SetMultiply();
    EXPECT_FALSE(torrent.IsOpen());
    torrent.SetMultiplyX4();
    torrent.SetOpenState();
    EXPECT_EQ(torrent.GetMultiply(), 1);
    torrent.SetOpenState();
    EXPECT_EQ(torrent.GetMultiply(), 2);

    // Level 10, or level 6 for those who paid more than 5 dollars.
    auto& common = Sdk::SavedCommon();
    const struct {
        int level, cents;
        bool open;
    } cases[] = {{9, 0, false}, {10, 0, true}, {6, 500, false}, {6, 501, true}, {5, 501, false}};
    for (const auto& row : cases) {
        SavedHome().level = row.level;
        common.revenueUSDCents = row.cents;
        EXPECT_EQ(torrent.IsUnlock(), row.open) << "level " << row.level << ", " << row.cents << " cents";
    }
}

}
