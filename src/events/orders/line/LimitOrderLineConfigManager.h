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

    // A chain ends where an order is missing, so it goes with it.
    bool DropBadRows() {
        TimeOrderLineConfigList.Keep([](const TimeOrderLineConfig& row) {
            return !row.MinDifficulty.empty() && row.MinDifficulty.size() == row.MaxDifficulty.size() &&
                   row.OpenTime > 0;
        });
        return TimeOrderLineGroupList.Keep([this](const TimeOrderLineGroup& row) {
            return !row.OrderIds.empty() && row.OrderIds.size() <= TimeOrderLineGroup::MostOrders &&
                   row.RewardIds.size() == row.RewardNums.size() &&
                   std::ranges::all_of(row.OrderIds, [this](int id) { return TimeOrderLineConfigList.Find(id); });
        });
    }
};

}
