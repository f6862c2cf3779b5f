#pragma once
#include "config/FeatureConfig.h"
#include "events/racing/rounds/SpeedRaceSheets.h"

namespace Config {

class MoleBurrowingRacingConfigManager : public FeatureConfig<MoleBurrowingRacingConfigManager>,
                                         public Game::SpeedRaceSheets {
public:
    static constexpr const char* path = "Configs/MoleBurrowingRacing/moleburrowingracing";

    MoleBurrowingRacingConfigManager()
        : SpeedRaceSheets({.reward = "moleburrowingreward",
                           .order = "moleburrowingorder",
                           .item = "moleburrowingitem",
                           .robot = "moleburrowingrobot",
                           .score = "moleburrowingscore",
                           .winReward = "moleburrowingwinreward",
                           .totalWinReward = "moleburrowingtotalwinreward",
                           .global = "moleburrowingglobal",
                           .leaderBoardReward = "moleburrowingleaderboardreward",
                           .leaderBoardGroup = "moleburrowingleaderboardgroup"}) {}
};

}
