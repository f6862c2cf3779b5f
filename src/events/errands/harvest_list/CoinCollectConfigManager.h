#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"

namespace Config {

// A line of the list. Lines with the same counter share one count.
struct CoinCollectTaskConfig {
    Field<int> Id{"Id"};
    Field<int> CollectType{"CollectType"};  // a resource, or -3 for coins of any kind
    Field<int> TargetType{"TargetType"};    // CoinCollectModel::Target
    Field<int> CollectCount{"CollectCount"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
    Field<std::string> LabelText{"LabelText"};
};

// Of this sheet and the next, only the first row counts.
struct PreheatConfig {
    Field<int> Id{"Id"};
    Field<int> PreheatTime{"PreheatTime"};  // hours of preview
};

struct LastRewardConfig {
    Field<int> Id{"Id"};
    Field<std::string> Name{"Name"};
    Field<Ints> RewardId{"RewardId"};  // paid when every line is done; each id once
    Field<Ints> RewardNum{"RewardNum"};
};

class CoinCollectConfigManager : public FeatureConfig<CoinCollectConfigManager> {
public:
    static constexpr const char* path = "Configs/CoinCollect/coincollect";
    Table<CoinCollectTaskConfig> CoinCollectTaskConfigList{"coincollecttaskconfig"};
    Table<PreheatConfig> PreheatConfigList{"preheatconfig"};
    Table<LastRewardConfig> LastRewardConfigList{"lastrewardconfig"};

    bool DropBadRows() {
        auto mend = [](auto& row) { return Game::PackRows::DropBadContents(row.RewardId, row.RewardNum); };
        Mend(LastRewardConfigList, mend);
        Mend(CoinCollectTaskConfigList, mend);
        auto pays = [](const auto& row) { return !row.RewardId.empty(); };
        return KeepSettings(*this, &CoinCollectConfigManager::LastRewardConfigList, pays) &&
               CoinCollectTaskConfigList.Keep([&](const auto& task) { return task.CollectCount > 0 && pays(task); });
    }
};

}
