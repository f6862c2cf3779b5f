#include "GameTest.h"
#include "events/errands/strong_tea/EightFoldEnergyModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/EnergyTorrentModel.h"
#include "sdk/storage/records/Common.h"

using namespace Game;

namespace {

class EightFoldEnergyTest : public GameTest {
protected:
    static EightFoldEnergyModel& Tea() { return EightFoldEnergyModel::Instance(); }
};

TEST_F(EightFoldEnergyTest, TheOfferFollowsLevelPurchasesAndEnergy) {
    StartGame();
    EventTrials::Schedule(Tea(), {.config = R"({"eightfoldenergyconfig": [
        {"Id": 1, "GroupId": 7, "NeedEnergy": 1, "NormalLevel": 1},
        {"Id": 2, "GroupId": 1, "NeedEnergy": 30, "NormalLevel": 9, "QuotaNumber": 5, "ChargeLevel": 4}]})"});
    const struct {
        int level, cents, energy;
        bool isOffered;
    } cases[] = {{9, 0, 30, true},   {9, 0, 29, false},  {8, 500, 30, false},
                 {8, 501, 30, true}, {4, 501, 30, true}, {3, 501, 30, false}};
    for (const auto& [level, cents, energy, isOffered] : cases) {
        StorageManager::GetStorage<StorageHome>().level = level;
        StorageManager::GetStorage<StorageCommon>().revenueUSDCents = cents;
        Play(Format("option energy {0}", energy));
        EXPECT_EQ(Tea().CanShowX8(), isOffered) << level << ", " << cents << ", " << energy;
    }

    EventTrials::Schedule(Tea(), {.id = "empty", .config = R"({"eightfoldenergyconfig": []})"});
    EXPECT_FALSE(Tea().CanShowX8());
}

TEST_F(EightFoldEnergyTest, ARunThatIsStoppedByHandTakesTheMultiplierBackToFour) {
    StartGame();
    GoToBoard();
    EventTrials::StartAndJoin(Tea());
    EnergyTorrentModel::Instance().SetMultiplyX8();
    Play("run 1.5", "expect multiplier = 8");
    EventTrials::Schedule(Tea(), {.isEndedByHand = true});
    Play("run 1.5", "expect multiplier = 4");
}

}
