#pragma once
// The sheets of Button's Big Dig, and the lawns that they describe.
#include <optional>
#include <string>
#include <vector>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "game/economy/ResData.h"

namespace Game {

// Only the first row of a group of players counts.
struct GardenTreasureSetingConfig {
    Field<int> Id{"Id"};
    Field<int> PayLevelGroup{"PayLevelGroup"};
    Field<int> PreheatTime{"PreheatTime"};  // minutes of preview
    Field<int> Energy{"Energy"};            // for a spade
    Field<int> InitShovel{"InitShovel"};    // spades to begin with
};

struct GardenTreasureLevelConfig {
    Field<int> Id{"Id"};
    Field<bool> IsRandom{"IsRandom"};                      // comes again and again after the last lawn
    Field<Config::Ints> BoardConfigIds{"BoardConfigIds"};  // one of them is dealt
    Field<Config::Ints> RewardId{"RewardId"};
    Field<Config::Ints> RewardNum{"RewardNum"};

    ResList Rewards() const { return ResData::FromLists(RewardId, RewardNum); }
};

// First the board: 44 has four rows and columns. Then what lies in it, such as 13;1:0;1:1;1:2: the id of the shape,
// which tells its rows and columns, and each cell as row:column.
struct GardenTreasureBoardConfig {
    Field<int> Id{"Id"};
    Field<std::vector<std::string>> LevelConfig{"LevelConfig"};
};

struct GardenTreasureShapeConfig {
    Field<int> Id{"Id"};
    Field<std::string> ShapeName{"ShapeName"};
    Field<std::string> RandomShapeName{"RandomShapeName"};  // after the last lawn
    Field<int> RotateZ{"RotateZ"};                          // how it turns when it is lifted, in degrees
};

struct GardenTreasurePackageConfig {
    Field<int> Id{"Id"};
    Field<Config::Ints> RewardId{"RewardId"};
    Field<Config::Ints> RewardCount{"RewardCount"};
    Field<int> ShopId{"ShopId"};
};

// The event has no leader board, but its sheets do.
struct GardenTreasureLeaderBoardRewardConfig {
    Field<int> Id{"Id"};
    Field<int> RankMin{"RankMin"};
    Field<int> RankMax{"RankMax"};
    Field<Config::Ints> RewardId{"RewardId"};
    Field<Config::Ints> RewardNum{"RewardNum"};
};

// Cells are numbered row by row. These outlive the sheets that they come from.
struct BuriedThing {
    std::string picture;  // its sprite
    int turn = 0;         // in degrees, when it is lifted
    int rows = 0, columns = 0;
    std::vector<int> cells;  // its upper left corner is in the first one

    bool operator==(const BuriedThing&) const = default;
};

struct Lawn {
    static constexpr int LeastSide = 3, MostSide = 10;

    int side = 0;
    std::vector<BuriedThing> things;  // the save knows them by their place in this list

    bool Has(int cell) const { return cell >= 0 && cell < side * side; }
    std::vector<int> BlastAt(int cell) const;  // the cell and its four neighbours
    bool operator==(const Lawn&) const = default;
};

struct GardenTreasureConfigManager : Config::FeatureConfig<GardenTreasureConfigManager> {
    static constexpr const char* path = "Configs/GardenTreasure/gardentreasure";
    Config::Table<GardenTreasureSetingConfig> GardenTreasureSetingConfigList{"gardentreasuresetingconfig"};
    Config::Table<GardenTreasureLevelConfig> GardenTreasureLevelConfigList{"gardentreasurelevelconfig"};
    Config::Table<GardenTreasureBoardConfig> GardenTreasureBoardConfigList{"gardentreasureboardconfig"};
    Config::Table<GardenTreasureShapeConfig> GardenTreasureShapeConfigList{"gardentreasureshapeconfig"};
    Config::Table<GardenTreasurePackageConfig> GardenTreasurePackageConfigList{"gardentreasurepackageconfig"};
    Config::Table<GardenTreasureLeaderBoardRewardConfig> GardenTreasureLeaderBoardRewardConfigList{
        "gardentreasureleaderboardrewardconfig"};

    const GardenTreasureSetingConfig* GetSettingConfig(int group) const;  // null only before the sheets are loaded
    std::vector<const GardenTreasureLevelConfig*> NormalLevels() const;
    const GardenTreasureLevelConfig& RandomLevel() const;
    // Returns nothing if it is not there or makes no sense.
    std::optional<Lawn> GetBoardData(int id, bool isRandom = false) const;
    void Check(SheetCheck& check);
};

}
