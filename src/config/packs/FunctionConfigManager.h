#pragma once
#include "config/Table.h"
#include "framework/Singleton.h"

namespace Config {

struct TableDrDifficulty {
    Field<int> id{"id"};
    Field<int> defaultValue{"defaultValue"};
    Field<int> loseCount{"loseCount"};
    Field<int> loseChangeValue{"loseChangeValue"};
    Field<int> winCount{"winCount"};
    Field<int> winChangeValue{"winChangeValue"};
};

struct TableDrBotscore {
    Field<int> id{"id"};
    Field<int> le_Min_80{"le_Min_80"};
    Field<int> le_Max_80{"le_Max_80"};
    Field<int> gr_Min_100{"gr_Min_100"};
    Field<int> gr_Max_100{"gr_Max_100"};
    Field<int> defaultMin{"defaultMin"};
    Field<int> defaultMax{"defaultMax"};
};

struct TableDrReward {
    Field<int> id{"id"};
    Field<int> rewardType{"rewardType"};
    Field<int> rewardNum{"rewardNum"};
};

// The difficulty, robot score and reward tables of the folder "function". They are loaded with the other tables.
class FunctionConfigManager : public Framework::Singleton<FunctionConfigManager> {
public:
    void InitConfigs();

    Table<TableDrDifficulty> difficultyData;
    Table<TableDrBotscore> botscoreData;
    Table<TableDrReward> rewardData;
    const TableDrDifficulty* defaultData = nullptr;  // the last row that is marked as the default
};

}
