#pragma once
#include <algorithm>

#include "config/FeatureConfig.h"

namespace Config {

// The chain of orders for the players of one user group up to a level. The rows of a user group rise in level.
struct TimeOrderLineGroup {
    static constexpr size_t MostOrders = 5;

    Field<int> Id{"Id"};
    Field<int> Level{"Level"};
    Field<Ints> OrderIds{"OrderIds"};    // rows of TimeOrderLineConfig, as they are served
    Field<Ints> RewardIds{"RewardIds"};  // paid after the last one
    Field<Ints> RewardNums{"RewardNums"};
    Field<int> Group{"Group"};
};

struct TimeOrderLineConfig {
    Field<int> Id{"Id"};
    Field<Ints> MinDifficulty{"MinDifficulty"};  // one band for each item
    Field<Ints> MaxDifficulty{"MaxDifficulty"};
    Field<int> OpenTime{"OpenTime"};  // minutes to serve it, from when it appears
};

class LimitOrderLineConfigManager : public FeatureConfig<LimitOrderLineConfigManager> {
public:
    static constexpr const char* path = "Configs/Activity/LimitOrderLine/config";
    Table<TimeOrderLineGroup> TimeOrderLineGroupList{"timeorderlinegroup"};
    Table<TimeOrderLineConfig> TimeOrderLineConfigList{"timeorderlineconfig"};

    bool IsSound() const {
        auto fits = [](const TimeOrderLineGroup& row) {
            return row.OrderIds.size() <= TimeOrderLineGroup::MostOrders &&
                   row.RewardIds.size() == row.RewardNums.size();
        };
        auto hasBands = [](const TimeOrderLineConfig& row) {
            return row.MinDifficulty.size() == row.MaxDifficulty.size();
        };
        return std::ranges::all_of(TimeOrderLineGroupList, fits) &&
               std::ranges::all_of(TimeOrderLineConfigList, hasBands);
    }
};

}
