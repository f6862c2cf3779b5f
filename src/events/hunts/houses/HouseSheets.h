#pragma once
// The sheets of a hunt through houses. Both editions have the same rows under different names.
#include <vector>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "store/model/ProductKind.h"

namespace Game {

// A full bar of energy brings tools. The last price counts whose limit has been reached.
struct ToolPrice {
    Field<Config::Ints> Energy{"Energy"};
    Field<Config::Ints> Limit{"Limit"};  // bars that were filled before

    int After(int filledBars) const;
};

// Only the first row counts.
struct HouseHuntConfig {
    Field<int> Id{"Id"};
    Field<float> PreheatTime{"PreheatTime"};  // hours of preview; a part of an hour is dropped
    Field<int> HammerCount{"HammerCount"};    // tools for a full bar
    Field<Config::Ints> Reward{"Reward"};     // for the last house
    Field<Config::Ints> Count{"Count"};
};

struct HouseLevel {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};
    Field<int> ItemCount{"ItemCount"};                 // places to search; a view may have more
    Field<int> UnderLimit{"UnderLimit"};               // the first search that may find the key
    Field<Config::Ints> RandomReward{"RandomReward"};  // lie behind other places; 0 is nothing
    Field<Config::Ints> RandomRewardCount{"RandomRewardCount"};
    Field<Config::Ints> FinishReward{"FinishReward"};  // comes with the key
    Field<Config::Ints> FinishRewardCount{"FinishRewardCount"};
    Field<int> PayLevelGroup{"PayLevelGroup"};  // of players; 0 for all that have no rows of their own

    ResList Prizes() const { return ResData::FromLists(FinishReward, FinishRewardCount); }
};

struct HousePack {
    Field<int> Id{"Id"};
    Field<Config::Ints> RewardId{"RewardId"};
    Field<Config::Ints> RewardCount{"RewardCount"};
    Field<int> ShopId{"ShopId"};
};

class HouseSheets {
public:
    virtual ~HouseSheets() = default;

    virtual const HouseHuntConfig* Rules() const = 0;  // null only before the sheets are loaded
    virtual int PriceOfTools(int group, int filledBars) const = 0;
    // Groups without houses have those of group 0.
    std::vector<const HouseLevel*> LevelsOf(int group) const;

    Config::Table<HouseLevel> LevelList;
    Config::Table<HousePack> StoreList;

protected:
    HouseSheets(const char* levelKey, const char* storeKey) : LevelList(levelKey), StoreList(storeKey) {}
    HouseSheets(const HouseSheets&) = default;
    HouseSheets& operator=(const HouseSheets&) = default;

    // `places` has the number of places in the view of each house.
    void CheckHouses(SheetCheck& check, const std::vector<int>& places, eProductType product);
};

// --- The editions

struct TreasureHuntActivityConfig : HouseHuntConfig, ToolPrice {};

struct TreasureHuntConfigManager : Config::FeatureConfig<TreasureHuntConfigManager>, HouseSheets {
    static constexpr const char* path = "Configs/Activity/TreasureHunt/config";
    Config::Table<TreasureHuntActivityConfig> ActivityList{"treasurehuntactivityconfig"};

    TreasureHuntConfigManager() : HouseSheets("treasurehuntlevelconfig", "treasurehuntstoreconfig") {}
    const HouseHuntConfig* Rules() const override { return ActivityList.First(); }
    int PriceOfTools(int group, int filledBars) const override;
    void Check(SheetCheck& check);
};

struct LuckyGoldenEggSetting : ToolPrice {
    Field<int> Id{"Id"};
    Field<int> PayLevel{"PayLevel"};  // the group of players
};

struct LuckyGoldenEggConfigManager : Config::FeatureConfig<LuckyGoldenEggConfigManager>, HouseSheets {
    static constexpr const char* path = "Configs/LuckyGoldenEgg/luckygoldenegg";
    Config::Table<HouseHuntConfig> ActivityList{"luckygoldeneggactivityconfig"};
    Config::Table<LuckyGoldenEggSetting> SettingList{"luckygoldeneggsetting"};

    LuckyGoldenEggConfigManager() : HouseSheets("luckygoldenegglevelconfig", "luckygoldeneggstoreconfig") {}
    const HouseHuntConfig* Rules() const override { return ActivityList.First(); }
    int PriceOfTools(int group, int filledBars) const override;
    const LuckyGoldenEggSetting* GetSettingConfig(int group) const;
    void Check(SheetCheck& check);
};

}
