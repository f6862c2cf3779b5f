// Joins Balloon Morning to the game.
#include "events/racing/balloon/CarRacingModel.h"
#include "events/racing/balloon/UIBalloonRacingRewardController.h"
#include "events/racing/balloon/UISpeedRaceMainController.h"
#include "events/racing/rounds/SpeedRaceSetup.h"

namespace Game {

void AddBalloonRace(Feature& feature) {
    EventSetup event =
        SetUpSpeedRace(feature, CarRacingModel::Instance(),
                       {.views = {.home = "Prefabs/Activity/BalloonRacing/DynamicHome_BalloonRacing",
                                  .board = "Prefabs/Activity/BalloonRacing/DynamicGame_BalloonRacing",
                                  .homeWins = "Prefabs/Activity/BalloonRacing/DynamicHome_SpeedRaceWinning",
                                  .boardWins = "Prefabs/Activity/BalloonRacing/DynamicGame_SpeedRaceWinning"},
                        .popUps = {.join = "CarRacingModel.CanShowJoinRacing",
                                   .ending = "CarRacingModel.TimeCheckRacingEnding",
                                   .firstEnter = "CarRacingLeaderBoardModel.CanShowFirstEnter",
                                   .unCollectRewards = "CarRacingLeaderBoardModel.CanShowUnCollectRewardsUI"},
                        .merged = MergedOrder::BalloonRace,
                        .token = OrderToken::BalloonRacing,
                        .tip = OrderTip::BalloonRacing,
                        .badge = OrderBadgeKind::BalloonRacing,
                        .scriptKey = "balloon-race",
                        .options = {.category = "热气球竞速",
                                    .reset = "ResetBalloonRacing",
                                    .resetLabel = "重置热气球竞速",
                                    .resetGuide = "ResetBalloonRacingGuide",
                                    .resetGuideLabel = "重置热气球竞速引导",
                                    .score = "BalloonRacingScore",
                                    .addScore = "SetBalloonRacingScore",
                                    .robotIndex = "BalloonRobotScoreIndex",
                                    .robotScore = "BalloonRobotScore",
                                    .setRobot = "SetBalloonRacingRobotScore",
                                    .endTime = "SetBalloonRacingEndTime"},
                        .guideSteps = {2201, 2202, 2203, 2204, 2205}});
    event.Window<UISpeedRaceMainController>(UINameConst::UIBalloonRacingMain);
    event.Window<UIBalloonRacingRewardController>(UINameConst::UIBalloonRacingReward, {.place = 2});
}

}
