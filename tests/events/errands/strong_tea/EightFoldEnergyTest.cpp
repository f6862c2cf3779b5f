#include "GameTest.h"
#include "config/global/GuideTables.h"
#include "events/errands/strong_tea/EightFoldEnergyModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/merge/model/BoardHooks.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/GuideSubSystem.h"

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
        SavedHome().level = level;
        SavedCommon().revenueUSDCents = cents;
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

TEST_F(EightFoldEnergyTest, TheMultiplierStaysWhereThePlayerHasLeftItWhileItsLessonWaits) {
    StartGame();
    GoToBoard();
    Play("option level 20", "option energy 200");
    EventTrials::StartAndJoin(Tea());
    EventTrials::ForgetGuideSteps({4001});
    Config::TableGuide otherEvent;
    otherEvent.lesson = 1;
    GuideSubSystem::Instance().Trigger(&otherEvent);
    GuideSubSystem::Instance().CloseCurrent();

    BoardHooks::Instance().guideChecked.Raise();
    Play("expect multiplier = 1", "clock +1300");
    BoardHooks::Instance().guideChecked.Raise();
    Play("until guide = 4001 2", "expect multiplier = 4");

    RestartGame();  // in the midst of the lesson, which may never come back
    Play("expect multiplier = 1");
}

}
