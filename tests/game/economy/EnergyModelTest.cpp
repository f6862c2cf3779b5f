#include "game/economy/EnergyModel.h"

#include "TestFolder.h"
#include "game/economy/EconomyTest.h"
#include "platform/assets/BundleWriter.h"

using namespace Game;

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A refill of one point every 90 s, up to 100.
class EnergyModelTest : public EconomyTest {
protected:
    EnergyModelTest() { Begin(100); }
    static EnergyModel& Energy() { return EnergyModel::Instance(); }
    void Begin(int amount) {
        Energy().SetEnergy(amount);
        SavedHome().lastAddEnergyTime = Clock::DeviceMs();
        Frame(0);
        changes.clear();
    }
};

TEST_F(EnergyModelTest, RefillsByTimeAndNeverAboveTheCap) {
    const struct {
        int energy;
        int64_t seconds;
        int after;
        int64_t nextIn;  // seconds
    } cases[] = {
        {90, 89, 90, 1},    {90, 190, 92, 80},          // ten seconds of the next refill have passed
        {99, 500, 100, 90}, {0, 30 * 86'400, 100, 90},  // a month away
        {120, 500, 120, 0},                             // bought energy stays, and nothing is added
    };
    for (const auto& row : cases) {
        Begin(row.energy);
        Pass(row.seconds);
        Frame(0);
        EXPECT_EQ(Energy().EnergyNumber(), row.after) << row.energy << " and " << row.seconds << " s";
        EXPECT_EQ(Energy().LeftAutoAddEnergyTime(), row.nextIn * 1000) << row.energy << " and " << row.seconds << " s";
    }
    Energy().CostEnergy(30, why);  // 90 left: the refill begins now
    EXPECT_EQ(Energy().LeftAutoAddEnergyTime(), 90'000);
    EXPECT_EQ(Energy().MilisecondsBeforeEnergyFull(), 900'000);
}

TEST_F(EnergyModelTest, RefillsWhileTheGameIsClosedAndAfterTheClockWasWrong) {
    Begin(10);
    Storage().Release();
    Pass(900);
    Restart();
    // Who leaves at once is reminded in time. The start has taken a moment.
    EXPECT_NEAR(static_cast<double>(Energy().MilisecondsBeforeEnergyFull()), 80 * 90e3, 5e3);
    Frame(0);
    EXPECT_EQ(Energy().EnergyNumber(), 20);

    Platform::Clock::Shift(-86'400'000);  // the clock was a day ahead
    Frame(0);
    EXPECT_EQ(Energy().EnergyNumber(), 20);
    Pass(90);
    Frame(0);
    EXPECT_EQ(Energy().EnergyNumber(), 21);
}

TEST_F(EnergyModelTest, FillsUpBeforeAnythingIsAdded) {
    const struct {
        int energy;
        int64_t seconds;
        int after;
    } cases[] = {{0, 10 * 3'600, 130}, {0, 900, 40}, {120, 10 * 3'600, 150}, {99, 0, 129}};
    for (const auto& row : cases) {
        Begin(row.energy);
        Storage().Release();
        Pass(row.seconds);
        Restart();  // An event pays before the first frame, and before anybody has asked for the cap.
        Data().AddRes(UserData::Energy, 30, why);
        EXPECT_EQ(Energy().EnergyNumber(), row.after) << row.energy << " and " << row.seconds << " s";
        Frame(0);
        EXPECT_EQ(Energy().EnergyNumber(), row.after) << "the refill came twice";
    }
}

TEST_F(EnergyModelTest, AnyBoughtPassRaisesTheCapWhileItRuns) {
    static bool isBought;
    isBought = false;
    Registry<BattlePassState>::Add({[] { return false; }});
    Registry<BattlePassState>::Add({[] { return isBought; }});
    Registry<BattlePassState>::Add({[] { return false; }});
    EXPECT_EQ(Energy().MaxEnergyNum(), 100);
    isBought = true;
    EXPECT_EQ(Energy().MaxEnergyNum(), 150);
    Energy().SetEnergy(140);
    isBought = false;
    Frame(0);
    EXPECT_EQ(Energy().MaxEnergyNum(), 100);
    EXPECT_EQ(Energy().EnergyNumber(), 140) << "what lies above the cap stays";
}

TEST_F(EnergyModelTest, ATableNeitherTakesFromBuyersNorStopsTheRefill) {
    const TestFolder tables("energy");
    Platform::BundleWriter bundle("configs/global.ab");
    const std::string rows = R"([{"id": 1, "key": "MaxUserEnergy", "value": 200},
        {"id": 2, "key": "EnergyRefillTime", "value": "1:30"}, {"id": 3, "key": "EnergyRefillAmount", "value": 1}])";
    bundle.Add(Platform::AssetKind::Text, "globalconfignumber", rows);
    tables.Write("configs/global.ab", bundle.Bytes());
    Platform::Assets::SetFolders({tables.path});
    Config::GlobalConfigManager::InitTableConfigs();
    Energy().GetNode().DestroyNow();  // It has asked the other table.
    Registry<BattlePassState>::Add({[] { return true; }});
    EXPECT_EQ(Energy().MaxEnergyNum(), 200);
    Begin(160);
    Pass(180);
    Frame(0);
    EXPECT_EQ(Energy().EnergyNumber(), 162);
}

TEST_F(EnergyModelTest, UnlimitedEnergyAddsUpAndCostsNothing) {
    Hear("EnergyChanged");
    Data().AddRes(UserData::Infinity_Energy, 600, why);
    Data().AddRes(UserData::Infinity_Energy, 3'600, why);
    EXPECT_NEAR(Energy().EnergyUnlimitedLeftTime(), 4'200'000, 999);  // saved in seconds
    EXPECT_EQ(changes.back().id, UserData::Energy) << "analytics has no item for unlimited energy";
    EXPECT_TRUE(Energy().CostEnergy(500, why));
    EXPECT_EQ(Energy().EnergyNumber(), 100);
    Frame(0);
    Pass(4'200);
    Frame(0);
    Frame(0);
    EXPECT_FALSE(Energy().IsEnergyUnlimited());
    EXPECT_FALSE(Energy().CostEnergy(500, why));
    EXPECT_EQ(heard.size(), 2u);  // it began and ended

    Data().AddRes(UserData::Infinity_Energy, 100 * 86'400, why);
    EXPECT_NEAR(Energy().EnergyUnlimitedLeftTime(), 100 * 86'400'000ll, 999);  // saved in seconds
    EXPECT_EQ(Data().GetRes(UserData::Infinity_Energy), 2'147'483'647);
}

TEST_F(EnergyModelTest, AnalyticsHearsOfSpendsInPairsAndOfRefillsInTens) {
    for (int cost : {2, 3, 4}) Energy().CostEnergy(cost, why);
    EXPECT_THAT(changes, ElementsAre(Change{201, -5, 95}));
    Begin(50);
    for (int i = 0; i < 9; ++i) Pass(90), Frame(0);
    EXPECT_THAT(changes, IsEmpty());
    Pass(450);
    Frame(0);
    EXPECT_THAT(changes, ElementsAre(Change{201, 14, 64}));
}

}
