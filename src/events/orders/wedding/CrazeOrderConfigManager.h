#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/packs/PackRows.h"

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
    static constexpr int StagesOnTable = 5;  // the window is laid for so many
    Table<CrazeOrderSetting> CrazeOrderSettingList{"crazeordersetting"};
    Table<CrazeOrderConfig> CrazeOrderConfigList{"crazeorderconfig"};
    Table<CrazeStageConfig> CrazeStageConfigList{"crazestageconfig"};

    void Check(Game::SheetCheck& check) {
        using Setting = CrazeOrderSetting;
        using Order = CrazeOrderConfig;
        using Stage = CrazeStageConfig;
        check.HasRows(CrazeOrderSettingList, CrazeOrderConfigList, CrazeStageConfigList);
        check.AboveZero(CrazeOrderSettingList, &Setting::OpenTime);
        check.Minutes(CrazeOrderSettingList, &Setting::OpenTime);
        check.Rewards(CrazeOrderSettingList, &Setting::RewardIds, &Setting::RewardNums);
        check.Sorted(CrazeOrderConfigList, &Order::Level, &Order::Group);
        check.Counted(CrazeStageConfigList, &Stage::Id);
        check.AboveZero(CrazeStageConfigList, &Stage::OrderNum);
        check.Rising(CrazeStageConfigList, &Stage::OrderNum);
        check.Each(CrazeStageConfigList, &Stage::Id, "on the table", [](int id) { return id <= StagesOnTable; });
        check.Rewards(CrazeStageConfigList, &Stage::RewardIds, &Stage::RewardNums);
        check.Each(CrazeOrderConfigList, &Order::Level, "a level with orders for each stage", [this](const Order& row) {
            return std::ranges::all_of(CrazeStageConfigList, [&](const Stage& stage) {
                return std::ranges::any_of(CrazeOrderConfigList, [&](const Order& other) {
                    return other.Group == row.Group && other.Level == row.Level && other.Stage == stage.Id;
                });
            });
        });
    }
};

}
