#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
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

    bool IsCounted() const {
        if (TargetType == Special) return CollectType == AnyCoin;
        return (TargetType == Gained || TargetType == Spent) && Game::UserData::IsResource(CollectType);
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

    void Check(Game::SheetCheck& check) {
        using Line = CoinCollectTaskConfig;
        check.HasRows(LastRewardConfigList, CoinCollectTaskConfigList);
        check.Hours(PreheatConfigList, &PreheatConfig::PreheatTime);
        check.Rewards(LastRewardConfigList, &LastRewardConfig::RewardId, &LastRewardConfig::RewardNum);
        check.Entries(LastRewardConfigList, &LastRewardConfig::RewardId, 1);
        check.AboveZero(CoinCollectTaskConfigList, &Line::CollectCount);
        check.Each(CoinCollectTaskConfigList, &Line::CollectType, "what can be counted", &Line::IsCounted);
        check.Rewards(CoinCollectTaskConfigList, &Line::RewardId, &Line::RewardNum);
        check.Entries(CoinCollectTaskConfigList, &Line::RewardId, 1);
    }
};

}
