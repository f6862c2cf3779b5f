#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"
#include "game/economy/UserData.h"

namespace Config {

// A line of the list. Lines with the same counter share one count.
struct CoinCollectTaskConfig {
    enum Target : int { Gained = 0, Spent = 1, Special = 2 };
    static constexpr int AnyCoin = -3;  // the special counter: coins and the stars that replace them

    Field<int> Id{"Id"};
    Field<int> CollectType{"CollectType"};  // a resource, or AnyCoin
    Field<int> TargetType{"TargetType"};
    Field<int> CollectCount{"CollectCount"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
    Field<std::string> LabelText{"LabelText"};

    bool CanBeDone() const {
        const bool isCounted = TargetType == Special ? CollectType == AnyCoin
                                                     : (TargetType == Gained || TargetType == Spent) &&
                                                           Game::UserData::IsResource(CollectType);
        return isCounted && CollectCount > 0;
    }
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
               CoinCollectTaskConfigList.Keep([&](const auto& task) { return task.CanBeDone() && pays(task); });
    }
};

}
