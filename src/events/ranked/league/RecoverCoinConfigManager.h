#pragma once
#include <algorithm>
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/ranks/LeaderBoardSheets.h"

namespace Config {

// A week of the league, from start to end in server milliseconds.
struct RecoverCoinTimeConfig {
    Field<int> Id{"Id"}, Week{"Week"};  // each week has a number of its own
    Field<std::string> StarTimeSec{"StarTimeSec"}, EndTimeSec{"EndTimeSec"};
};

// What the next stars cost. The last row repeats.
struct RecoverCoinExchangeStarConfig {
    Field<int> Id{"Id"}, BuyTimes{"BuyTimes"}, Coin{"Coin"}, Star{"Star"};
};

// Players meet others who began the week about as rich.
struct RecoverCoinPlayerCoinCountGroupConfig {
    Field<int> Id{"Id"}, CoinMin{"CoinMin"}, CoinMax{"CoinMax"};
};

struct RecoverCoinRobotCountConfig {
    Field<int> Id{"Id"}, MaxPlayerCount{"MaxPlayerCount"};  // with the player
};

// Only for trials with robots. The lists say for each group of robots how many there are, and what they gain in a week.
struct RecoverCoinRobotGrowSpeedConfig {
    Field<int> Id{"Id"}, CoinMin{"CoinMin"}, CoinMax{"CoinMax"};
    Field<Ints> Weight{"Weight"}, GrowSpeedMin{"GrowSpeedMin"}, GrowSpeedMax{"GrowSpeedMax"};
};

struct RecoverCoinRobotMinStarUpdateIntervalConfig {
    Field<int> Id{"Id"}, MinStarUpdateInterval{"MinStarUpdateInterval"}, Weight{"Weight"};
};

struct RecoverCoinRobotNameConfig {
    Field<int> Id{"Id"};
    Field<std::string> Name{"Name"};
};

struct RecoverCoinSkinConfig {
    Field<int> Id{"Id"};
    Field<std::string> SkinName{"SkinName"};
};

class RecoverCoinConfigManager : public FeatureConfig<RecoverCoinConfigManager> {
public:
    static constexpr const char* path = "Configs/Activity/RecoverCoin/recovercoin";

    Table<Game::LeaderBoardRewardRow> RewardList{"recovercoinrewardconfig"};
    Table<RecoverCoinTimeConfig> TimeList{"recovercointimeconfig"};
    Table<RecoverCoinExchangeStarConfig> ExchangeStarList{"recovercoinexchangestarconfig"};
    Table<RecoverCoinPlayerCoinCountGroupConfig> PlayerGroupList{"recovercoinplayercoincountgroupconfig"};
    Table<RecoverCoinRobotCountConfig> RobotCountList{"recovercoinrobotcountconfig"};
    Table<RecoverCoinRobotGrowSpeedConfig> RobotGrowSpeedList{"recovercoinrobotgrowspeedconfig"};
    Table<RecoverCoinRobotMinStarUpdateIntervalConfig> RobotStepList{"recovercoinrobotminstarupdateintervalconfig"};
    Table<RecoverCoinRobotNameConfig> RobotNameList{"recovercoinrobotnameconfig"};
    Table<RecoverCoinSkinConfig> SkinList{"recovercoinskinconfig"};

    void Check(Game::SheetCheck& check) {
        using Price = RecoverCoinExchangeStarConfig;
        check.HasRows(RobotCountList, SkinList, ExchangeStarList);
        check.AboveZero(ExchangeStarList, &Price::Star, &Price::Coin);
        check.AboveZero(TimeList, &RecoverCoinTimeConfig::Week);
        check.Once(TimeList, &RecoverCoinTimeConfig::Week);
        Game::CheckRankRewards(check, RewardList);
    }
};

}
