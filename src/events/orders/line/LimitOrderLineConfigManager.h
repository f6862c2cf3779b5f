#pragma once
#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"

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

    // A chain goes on behind an order that is missing.
    bool DropBadRows() {
        TimeOrderLineConfigList.Keep([](const TimeOrderLineConfig& row) {
            return !row.MinDifficulty.empty() && row.MinDifficulty.size() == row.MaxDifficulty.size() &&
                   row.OpenTime > 0;
        });
        auto isMissing = [this](int id) { return !TimeOrderLineConfigList.Find(id); };
        Mend(TimeOrderLineGroupList, [isMissing](TimeOrderLineGroup& row) {
            const bool isPrizeMended = Game::PackRows::DropBadContents(row.RewardIds, row.RewardNums);
            return std::erase_if(row.OrderIds, isMissing) > 0 || isPrizeMended;
        });
        return TimeOrderLineGroupList.Keep([](const TimeOrderLineGroup& row) {
            return !row.OrderIds.empty() && row.OrderIds.size() <= TimeOrderLineGroup::MostOrders;
        });
    }
};

}
