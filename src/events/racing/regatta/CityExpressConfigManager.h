#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "game/economy/ResData.h"

namespace Config {

struct CityExpressPreheatConfig {
    Field<int> Id{"Id"};
    Field<int> PreheatTime{"PreheatTime"};  // hours
};

// One race. After each comes the one with the next id; if there is none, the regatta is over.
struct CityExpressRoundConfig {
    static constexpr int FirstId = 1;

    Field<int> Id{"Id"};
    Field<int> MaxScore{"MaxScore"};               // the pennants that win
    Field<Ints> RobotConfigId{"RobotConfigId"};    // one boat each
    Field<Ints> RewardConfigId{"RewardConfigId"};  // for the first place, the second, and so on
};

struct CityExpressRewardConfig {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
};

enum class CityExpressRobotType : int { Normal = 1, Limit = 2 };  // the second stays behind the player

struct CityExpressRobotConfig {
    Field<int> Id{"Id"};
    Field<int> RobotType{"RobotType"};                      // CityExpressRobotType
    Field<float> ScoreGrowSpeed{"ScoreGrowSpeed"};          // a minute
    Field<int> AddScoreMinInterval{"AddScoreMinInterval"};  // It waits until it has gained more than this.
    Field<float> ScoreLimit{"ScoreLimit"};                  // for Limit, the most it has for each of the player's
};

struct CityExpressRobotNameConfig {
    Field<int> Id{"Id"};
    Field<std::string> Name{"Name"};
};

class CityExpressConfigManager : public FeatureConfig<CityExpressConfigManager> {
public:
    static constexpr const char* path = "Configs/CityExpress/cityexpress";
    Table<CityExpressPreheatConfig> CityExpressPreheatConfigList{"cityexpresspreheatconfig"};
    Table<CityExpressRoundConfig> CityExpressRoundConfigList{"cityexpressroundconfig"};
    Table<CityExpressRewardConfig> CityExpressRewardConfigList{"cityexpressrewardconfig"};
    Table<CityExpressRobotConfig> CityExpressRobotConfigList{"cityexpressrobotconfig"};
    Table<CityExpressRobotNameConfig> CityExpressRobotNameConfigList{"cityexpressrobotnameconfig"};

    void Check(Game::SheetCheck& check);
    Game::ResList GetRewardsByRank(int round, int rank) const;  // Ranks count from 1.
};

}
