#include <string>
#include <utility>

#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/racing/balloon/CarRacingModel.h"
#include "events/racing/mole/MoleBurrowingRacingModel.h"
#include "game/economy/UserData.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

using namespace Game;

namespace {

class MoleRaceTest : public GameTest {
protected:
    static constexpr auto Main = UINameConst::UIMoleBurrowingRacingMain;

    static MoleBurrowingRacingModel& Moles() { return MoleBurrowingRacingModel::Instance(); }
    static CarRacingModel& Balloons() { return CarRacingModel::Instance(); }
    static int ScoreIn(const SpeedRaceModel& race) { return race.Race().Me()->curScore; }

    void Join() {
        GoToBoard();
        GuideSubSystem::Instance().IsTriggerGuide = false;
        EventTrials::StartAndJoin(Moles());
    }
    static Node& Lane() { return Find(Main, "Root/MiddleGruop/0"); }
    static Node& Digger() { return Lane().Child("Mask/Slider/Handle Slide Area/Handle/Player"); }
    static float Bar() { return Lane().Child<Slider>("Mask/Slider").Value(); }
    static size_t SavedTimelineEntries() {
        size_t entries = 0;
        for (const auto& [key, record] : SavedHome().moleBurrowingRacingDic)
            for (const Racer& racer : record->playerList) entries += racer->addScoreList.Count();
        return entries;
    }
};

TEST_F(MoleRaceTest, MolesAndBalloonsRaceSideBySide) {
    Join();
    EventTrials::StartAndJoin(Balloons());
    Play("option cell 30=11005", "option cell 31=11005", "run 2.5", "drag cell 30 31", "run 0.3");
    UserData::Instance().AddRes(UserData::MoleRacing, 30, {});
    UserData::Instance().AddRes(UserData::BalloonRacing, 5, {});
    EXPECT_EQ(ScoreIn(Moles()), 32);
    EXPECT_EQ(ScoreIn(Balloons()), 7);
    EXPECT_EQ(Moles().LeaderBoard().Current()->starCount, 32);
    EXPECT_EQ(Moles().LeaderBoard().Current()->mainPopupAssetPath.Get(), UINameConst::UIMoleBurrowingLeaderBoardMain);

    Balloons().DebugReset();
    EXPECT_EQ(ScoreIn(Moles()), 32);
    UIManager::Instance().OpenHomeWindow(UINameConst::UIBalloonRacingStart);
    Moles().AddScore({100});
    EXPECT_EQ(Moles().AwardRace()->prize.back().id, UserData::MoleRaceWin);
    EXPECT_EQ(Balloons().GetCollectNum(), 0);
    EXPECT_TRUE(Moles().CanShowJoinRacing());
}

TEST_F(MoleRaceTest, NoTimelineOutlastsItsRace) {
    Join();
    EXPECT_GT(SavedTimelineEntries(), 0u);
    Moles().AddScore({100});
    Moles().AwardRace();
    EXPECT_EQ(SavedTimelineEntries(), 0u);

    Moles().JoinRacing();
    EXPECT_GT(SavedTimelineEntries(), 0u);
    Play("clock +300000");
    Moles().UpdateActivityState();
    EXPECT_EQ(SavedTimelineEntries(), 0u);
}

TEST_F(MoleRaceTest, TheGroundChangesAfterEveryThreeRaces) {
    Join();
    for (auto [round, shown] : {std::pair{1, 1}, {3, 1}, {4, 2}, {6, 2}, {7, 3}, {40, 3}}) {
        Moles().Storage().runRounds = round;
        Moles().TryOpenMain();
        Run(0.4);
        for (int ground : {1, 2, 3}) {
            EXPECT_EQ(Find(Main, "Root/BG2").Child(Format("BG{0}", ground)).IsActive(), ground == shown) << round;
            EXPECT_EQ(Lane().Child(Format("LandBG{0}", ground)).IsActive(), ground == shown) << round;
        }
        EXPECT_EQ(Lane().Child<Slider>("Mask/Slider").Fill()->Name(), Format("Fill{0}", shown));
        Play("back", "run 0.4");
    }
}

TEST_F(MoleRaceTest, OnlyAFinisherBreaksThroughToThePantry) {
    Join();
    Moles().TryOpenMain();
    Run(0.4);
    Moles().AddScore({99});
    Run(0.5);
    EXPECT_EQ(Digger().Child<SkeletonView>("PlayBG1").Current(0)->name, "work");
    EXPECT_TRUE(Digger().Child("FX_Broken_01").IsActive());
    Run(1);
    EXPECT_NEAR(Bar(), 0.8217, 1e-4);
    EXPECT_FALSE(Digger().Child("FX_Broken_01").IsActive());
    EXPECT_TRUE(Lane().Child("Rank/1").IsActive());

    Moles().AddScore({50});
    Run(0.4);
    EXPECT_TRUE(Bar() > 0.84f && Bar() < 1) << Bar();  // The mole digs the last stretch and does not jump it.
    Run(0.9);
    EXPECT_EQ(Bar(), 1);
    EXPECT_FALSE(Digger().IsActive() || Lane().Child("Rank").IsActive());
    EXPECT_TRUE(Lane().Child("Ranking/1").IsActive());
    EXPECT_FALSE(Lane().Child("Finish/FX_Diamond_Full").IsActive());
    Run(0.9);
    EXPECT_TRUE(Lane().Child("Finish/FX_Diamond_Full").IsActive());
    EXPECT_FALSE(IsOpen(UINameConst::UIMoleBurrowingRacingOpenBox));
    Run(0.4);
    EXPECT_TRUE(IsOpen(UINameConst::UIMoleBurrowingRacingOpenBox));
}

}
