#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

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

    void Check(Game::SheetCheck& check) {
        using Chain = TimeOrderLineGroup;
        using Order = TimeOrderLineConfig;
        check.HasRows(TimeOrderLineGroupList);
        check.Sorted(TimeOrderLineGroupList, &Chain::Level, &Chain::Group);
        check.AboveZero(TimeOrderLineConfigList, &Order::OpenTime);
        check.Minutes(TimeOrderLineConfigList, &Order::OpenTime);
        check.Entries(TimeOrderLineConfigList, &Order::MinDifficulty, 1);
        check.Pairs(TimeOrderLineConfigList, &Order::MinDifficulty, &Order::MaxDifficulty);
        check.Entries(TimeOrderLineGroupList, &Chain::OrderIds, 1, Chain::MostOrders);
        check.Names(TimeOrderLineGroupList, &Chain::OrderIds, TimeOrderLineConfigList);
        check.Once(TimeOrderLineGroupList, &Chain::OrderIds, &Chain::Id);
        check.Rewards(TimeOrderLineGroupList, &Chain::RewardIds, &Chain::RewardNums);
    }
};

}
