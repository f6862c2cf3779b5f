#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

// Only the first row counts.
struct ButterflyWorkShopConfig {
    Field<int> Id{"Id"};
    Field<int> LineId{"LineId"};
    Field<Ints> InitItems{"InitItems"};  // levels of the line that wait when a run begins
    Field<Ints> OutPut{"OutPut"};        // what a producer may add; a negative id is nothing
    Field<Ints> Weight{"Weight"};
    Field<int> MaxWeight{"MaxWeight"};  // what the weights leave of it is the chance of nothing
    Field<Ints> RewardId{"RewardId"};   // one for each slot of a round
    Field<Ints> RewardNum{"RewardNum"};
};

// A kind of butterfly.
struct ButterflyWorkShopRewardConfig {
    Field<int> Id{"Id"};
    Field<Ints> Reward{"Reward"};  // the slots that it flies to, from 1
};

struct ButterflyRandomConfig {
    Field<int> Id{"Id"};
    Field<Ints> Order{"Order"};  // the kinds of a round's butterflies, one after another
};

struct StageRewardConfig {
    Field<int> Id{"Id"};
    Field<int> Score{"Score"};         // butterflies to release
    Field<Ints> RewardId{"RewardId"};  // the prize is one item of the first id
    Field<Ints> RewardNum{"RewardNum"};
    Field<bool> Loop{"Loop"};  // the row comes again after the last one
};

// Items get rarer once so many have come in a day.
struct ButterflyWorkShopProductAttenuationConfig {
    Field<int> Id{"Id"};
    Field<int> ProductCount{"ProductCount"};
    Field<float> TotalWeightMulti{"TotalWeightMulti"};
};

struct ButterflyWorkShopPackageConfig {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardCount{"RewardCount"};
    Field<int> ShopId{"ShopId"};
};

class ButterflyWorkShopConfigManager : public FeatureConfig<ButterflyWorkShopConfigManager> {
public:
    static constexpr const char* path = "Configs/ButterflyWorkShop/butterflyworkshop";
    static constexpr int MostSlots = 10, MostKinds = 4;  // that the main window can show

    Table<ButterflyWorkShopConfig> ButterflyWorkShopConfigList{"butterflyworkshopconfig"};
    Table<ButterflyWorkShopRewardConfig> ButterflyWorkShopRewardConfigList{"butterflyworkshoprewardconfig"};
    Table<ButterflyRandomConfig> ButterflyRandomConfigList{"butterflyrandomconfig"};
    Table<StageRewardConfig> StageRewardConfigList{"stagerewardconfig"};
    Table<ButterflyWorkShopProductAttenuationConfig> ButterflyWorkShopProductAttenuationConfigList{
        "butterflyworkshopproductattenuationconfig"};
    Table<ButterflyWorkShopPackageConfig> ButterflyWorkShopPackageConfigList{"butterflyworkshoppackageconfig"};

    void Check(Game::SheetCheck& check);
};

}
