#pragma once
#include "config/FeatureConfig.h"
#include "events/racing/rounds/SpeedRaceSheets.h"

namespace Config {

using CoinRaceRacingGlobal = Game::SpeedRaceGlobal;
using CoinRaceRacingRobot = Game::SpeedRaceRobot;
using CoinRaceRacingScore = Game::RobotScoreGroup;

// One race. Groups may count from 1 each, or share one count.
struct CoinRaceRacingReward : Game::RacePrizes {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> RobotId{"RobotId"};
    Field<int> Order{"Order"};
    Field<int> Collect{"Collect"};  // the coins that finish the race
};

class CoinRaceRacingConfigManager : public FeatureConfig<CoinRaceRacingConfigManager> {
public:
    static constexpr const char* path = "Configs/CoinRaceRacing/coinraceracing";
    Table<CoinRaceRacingGlobal> CoinRaceRacingGlobalList{"coinraceracingglobal"};
    Table<CoinRaceRacingReward> CoinRaceRacingRewardList{"coinraceracingreward"};
    Table<CoinRaceRacingRobot> CoinRaceRacingRobotList{"coinraceracingrobot"};
    Game::RobotScoreGroups CoinRaceRacingScoreList{"coinraceracingscore"};
    Table<Game::LeaderBoardRewardRow> CoinRaceLeaderBoardRewardList{"coinraceleaderboardreward"};
    Game::SpeedRaceLeaderBoardGroups CoinRaceLeaderBoardGroupList{"coinraceleaderboardgroup"};

    void Check(Game::SheetCheck& check) {
        check.HasRows(CoinRaceRacingGlobalList);
        check.Counted(CoinRaceRacingRewardList, &CoinRaceRacingReward::Order, &CoinRaceRacingReward::GroupId);
        check.Once(CoinRaceRacingRewardList, &CoinRaceRacingReward::Id, &CoinRaceRacingReward::GroupId);
        Game::CheckRaces(check, CoinRaceRacingRewardList);
        Game::CheckRobots(check, CoinRaceRacingRobotList, CoinRaceRacingScoreList);
        check.Names(CoinRaceRacingRewardList, &CoinRaceRacingReward::RobotId, CoinRaceRacingRobotList);
        Game::CheckRankRewards(check, CoinRaceLeaderBoardRewardList);
    }
};

}
