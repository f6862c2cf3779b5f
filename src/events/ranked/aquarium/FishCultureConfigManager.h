#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/ranks/LeaderBoardSheets.h"
#include "events/kit/score/ScoreSheets.h"

namespace Config {

struct FishCultureGlobalConfig : Game::LeaderBoardGlobalRow {
    Field<int> PreheatTime{"PreheatTime"};  // hours of preview
    Field<int> PreEndTime{"PreEndTime"};    // hours of farewell
};

// A fish, in the order in which they move in.
struct FishCultureRewardConfig {
    Field<int> Id{"Id"};
    Field<int> Price{"Price"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    Field<int> Fish{"Fish"};                    // names its picture
    Field<int> PayLevelGroup{"PayLevelGroup"};  // of players
};

struct FishCultureLeaderBoardRewardConfig : Game::LeaderBoardRewardRow {
    Field<int> PayLevelGroup{"PayLevelGroup"};
};

class FishCultureConfigManager : public FeatureConfig<FishCultureConfigManager> {
public:
    static constexpr const char* path = "Configs/FishCulture/fishculture";

    Table<FishCultureRewardConfig> RewardList{"fishculturerewardconfig"};
    Table<Game::OrderPoints> TaskRewardList{"fishculturetaskrewardconfig"};
    Table<FishCultureGlobalConfig> GlobalList{"fishcultureglobalconfig"};
    Table<FishCultureLeaderBoardRewardConfig> LeaderBoardRewardList{"fishcultureleaderboardrewardconfig"};
    Table<Game::ItemPoints> ItemList{"fishcultureitem"};

    void Check(Game::SheetCheck& check) {
        using Fish = FishCultureRewardConfig;
        check.HasRows(GlobalList, RewardList);
        check.Hours(GlobalList, &FishCultureGlobalConfig::PreheatTime);
        check.Hours(GlobalList, &FishCultureGlobalConfig::PreEndTime);
        check.AboveZero(RewardList, &Fish::Price);
        check.Rewards(RewardList, &Fish::RewardId, &Fish::RewardNum);
        Game::CheckRankRewards(check, LeaderBoardRewardList);
    }
};

}
