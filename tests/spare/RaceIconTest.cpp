#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/racing/balloon/CarRacingModel.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "spare/views/MergeBallonRacing.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

TEST_F(GameTest, ThePlainIconShowsThePlaceWhileTheRunLasts) {
    GoToBoard();
    GuideSubSystem::Instance().IsTriggerGuide = false;
    auto& race = CarRacingModel::Instance();
    EventTrials::StartAndJoin(race);
    Node* icon = Views::TryCreate(MergeBallonRacing::View, &Find(UINameConst::MergeMain, "Root"));
    ASSERT_TRUE(icon);
    icon->Attach<MergeBallonRacing>()->Init();
    auto place = [icon] { return std::string(icon->Child<Text>("Root/Text").GetText()); };
    EXPECT_EQ(place(), "1");
    race.SetRobotScore(1, 5);
    Run(0.1);
    EXPECT_EQ(place(), "2");
    race.AddScore({int(race.CurRacing()->Collect)});
    race.AwardRace();
    Run(1.1);
    EXPECT_EQ(place(), "0");
    EXPECT_TRUE(icon->IsActiveSelf());
    Play("clock +172800", "run 2");
    EXPECT_FALSE(icon->IsActiveSelf());
}
