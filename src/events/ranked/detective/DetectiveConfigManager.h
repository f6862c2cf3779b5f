#pragma once
#include "config/FeatureConfig.h"
#include "events/ranked/RankedSheets.h"

namespace Config {

class DetectiveConfigManager : public FeatureConfig<DetectiveConfigManager>, public Game::RankedSheets {
public:
    static constexpr const char* path = "Configs/Detective/detective";

    DetectiveConfigManager()
        : RankedSheets({.levels = "detectivereward",
                        .global = "detectiveglobalconfig",
                        .leaderBoardReward = "detectiveleaderboardrewardconfig"}) {}
};

}
