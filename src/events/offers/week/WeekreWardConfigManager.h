#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

// The terms of the week for one group of players.
struct WeekRewardConfig {
    Field<int> Id{"Id"};
    Field<int> OpenTime{"OpenTime"};  // days that a purchase adds
    Field<int> ShopId{"ShopId"};
    Field<int> DiscountShopId{"DiscountShopId"};  // the renewal on the last day
    Field<std::string> Discount{"Discount"};      // the label on the buy button
    Field<int> OrderCD{"OrderCD"};                // seconds of rest after a chain of orders
    Field<float> Coefficient{"Coefficient"};      // multiplies the coins of those orders
    Field<int> GroupId{"GroupId"};
};

// One day. The rows of a group are its days, in the order of the sheet.
struct WeekRewardRewardConfig {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
    Field<int> GroupId{"GroupId"};
};

// A chain of orders for players up to a level.
struct WeekRewardOrderGroup {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};
    Field<Ints> OrderIds{"OrderIds"};
};

struct WeekRewardOrderConfig {
    Field<int> Id{"Id"};
    Field<Ints> MinDifficulty{"MinDifficulty"};  // one band for each item
    Field<Ints> MaxDifficulty{"MaxDifficulty"};
};

class WeekreWardConfigManager : public FeatureConfig<WeekreWardConfigManager> {
public:
    static constexpr const char* path = "Configs/WeekreWard/weekreward";
    static constexpr int Days = 7;

    Table<WeekRewardConfig> WeekRewardConfigList{"weekrewardconfig"};
    Table<WeekRewardRewardConfig> WeekRewardRewardConfigList{"weekrewardrewardconfig"};
    Table<WeekRewardOrderGroup> WeekRewardOrderGroupList{"weekrewardordergroup"};
    Table<WeekRewardOrderConfig> WeekRewardOrderConfigList{"weekrewardorderconfig"};

    void Check(Game::SheetCheck& check);
};

}
