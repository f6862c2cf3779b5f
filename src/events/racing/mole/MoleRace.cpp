// Joins Molehill Derby to the game.
#include "events/racing/mole/MoleBurrowingRacingModel.h"
#include "events/racing/mole/UIMoleBurrowingMainController.h"
#include "events/racing/rounds/SpeedRaceSetup.h"

namespace Game {

void AddMoleRace(Feature& feature) {
    EventSetup event =
        SetUpSpeedRace(feature, MoleBurrowingRacingModel::Instance(),
                       {.views = {.home = "Prefabs/Activity/MoleBurrowing/DynamicHome_MoleBurrowing",
                                  .board = "Prefabs/Activity/MoleBurrowing/DynamicGame_MoleBurrowing",
                                  .homeWins = "Prefabs/Activity/MoleBurrowing/DynamicHome_MoleBurrowingWinning",
                                  .boardWins = "Prefabs/Activity/MoleBurrowing/DynamicGame_MoleBurrowingWinning"},
                        .popUps = {.join = "MoleBurrowingRacingModel.CanShowJoinRacing",
                                   .ending = "MoleBurrowingRacingModel.TimeCheckRacingEnding",
                                   .firstEnter = "MoleBurrowingLeaderBoardModel.CanShowFirstEnter",
                                   .unCollectRewards = "MoleBurrowingLeaderBoardModel.CanShowUnCollectRewardsUI"},
                        .merged = MergedOrder::MoleRace,
                        .token = OrderToken::MoleBurrowing,
                        .tip = OrderTip::MoleBurrowing,
                        .badge = OrderBadgeKind::MoleBurrowing,
                        .scriptKey = "mole-race",
                        .options = {.category = "鼹鼠竞速",
                                    .reset = "ResetMoleBurrowingRacing",
                                    .resetLabel = "重置鼹鼠竞速",
                                    .resetGuide = "ResetMoleBurrowingRacingGuide",
                                    .resetGuideLabel = "重置鼹鼠竞速引导",
                                    .score = "MoleBurrowingRacingScore",
                                    .addScore = "SetMoleBurrowingScore",
                                    .robotIndex = "MoleBurrowingRobotScoreIndex",
                                    .robotScore = "MoleBurrowingRobotScore",
                                    .setRobot = "SetMoleBurrowingRobotScore",
                                    .endTime = "SetMoleBurrowingEndTime"},
                        .guideSteps = {2501, 2502, 2503, 2504, 2505}});
    event.Window<UIMoleBurrowingMainController>(UINameConst::UIMoleBurrowingRacingMain);
}

}
