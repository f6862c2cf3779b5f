/*
 * Loads three tables, then scans all difficulty rows without stopping early, so a later match
 * replaces an earlier one in defaultData.
 */
#include "config/packs/FunctionConfigManager.h"

namespace Config {

void FunctionConfigManager::InitConfigs() {
    constexpr int defaultMark = 100;
    difficultyData.Load("configs/function/drdifficulty");
    botscoreData.Load("configs/function/drbotscore");
    rewardData.Load("configs/function/drreward");
    for (const TableDrDifficulty& row : difficultyData)
        if (row.defaultValue == defaultMark) defaultData = &row;
}

}
