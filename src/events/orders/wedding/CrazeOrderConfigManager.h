#pragma once
#include "config/FeatureConfig.h"

namespace Config {

// The first row of the player's user group counts.
struct CrazeOrderSetting {
    Field<int> Id{"Id"};
    Field<int> OpenTime{"OpenTime"};     // minutes to serve all orders, from when the player joins
    Field<Ints> RewardIds{"RewardIds"};  // paid after the last order
    Field<Ints> RewardNums{"RewardNums"};
    Field<int> Group{"Group"};
};

// What the orders of a stage ask for, for the players of one user group up to a level.
struct CrazeOrderConfig {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};
    Field<int> Stage{"Stage"};
    Field<int> MinDifficulty{"MinDifficulty"};
    Field<int> MaxDifficulty{"MaxDifficulty"};
    Field<int> CoinFactor{"CoinFactor"};  // percent of the usual price
    Field<int> Group{"Group"};
};

struct CrazeStageConfig {
    Field<int> Id{"Id"};                 // from 1
    Field<int> OrderNum{"OrderNum"};     // the orders served by its end, counted from the first stage
    Field<Ints> RewardIds{"RewardIds"};  // its last order brings them
    Field<Ints> RewardNums{"RewardNums"};
};

class CrazeOrderConfigManager : public FeatureConfig<CrazeOrderConfigManager> {
public:
    static constexpr const char* path = "Configs/CrazeOrder/crazeorder";
    static constexpr size_t StagesOnTable = 5;  // the window is laid for so many
    Table<CrazeOrderSetting> CrazeOrderSettingList{"crazeordersetting"};
    Table<CrazeOrderConfig> CrazeOrderConfigList{"crazeorderconfig"};
    Table<CrazeStageConfig> CrazeStageConfigList{"crazestageconfig"};

    bool DropBadRows() {
        auto fits = [](const auto& row) { return row.RewardIds.size() == row.RewardNums.size(); };
        auto& stages = CrazeStageConfigList;
        int orders = 0;
        auto follows = [&](const CrazeStageConfig& stage) {
            if (stage.OrderNum <= orders || !fits(stage)) return false;
            orders = stage.OrderNum;
            return true;
        };
        return stages.Keep(follows) && stages.IsGapless() && stages.Count() == StagesOnTable &&
               CrazeOrderSettingList.Keep([&](const auto& row) { return row.OpenTime > 0 && fits(row); }) &&
               CrazeOrderConfigList.Keep([](const CrazeOrderConfig& row) { return row.Stage > 0; });
    }
};

}
