#pragma once
#include "config/FeatureConfig.h"
#include "events/racing/rounds/SpeedRaceSheets.h"

namespace Config {

class BalloonRacingConfigManager : public FeatureConfig<BalloonRacingConfigManager>, public Game::SpeedRaceSheets {
public:
    static constexpr const char* path = "Configs/BalloonRacing/balloonracing";

    BalloonRacingConfigManager()
        : SpeedRaceSheets({.reward = "balloonracingreward",
                           .order = "balloonracingorder",
                           .item = "balloonracingitem",
                           .robot = "balloonracingrobot",
                           .score = "balloonracingscore",
                           .winReward = "balloonracingwinreward",
                           .totalWinReward = "balloonracingtotalwinreward",
                           .global = "balloonracingglobal",
                           .leaderBoardReward = "balloonracingleaderboardreward",
                           .leaderBoardGroup = "balloonracingleaderboardgroup"}) {}
};

}
