#pragma once
#include <algorithm>
#include <functional>

#include "config/FeatureConfig.h"

namespace Config {

// Only the first row counts.
struct CoinCompetitionConfig {
    Field<int> Id{"Id"};
    Field<int> PreheatTime{"PreheatTime"};  // hours of preview
};

struct CoinCompetitionReward {
    Field<int> Id{"Id"};        // from 1, in the order of the sheet
    Field<int> Score{"Score"};  // the total that reaches it
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
    Field<int> RewardShowIndex{"RewardShowIndex"};  // the id of the reward that stands for all of them on the board
};

class CoinCompetitionConfigManager : public FeatureConfig<CoinCompetitionConfigManager> {
public:
    static constexpr const char* path = "Configs/Activity/CoinCompetition/coincompetition";
    Table<CoinCompetitionConfig> CoinCompetitionConfigList{"coincompetitionconfig"};
    Table<CoinCompetitionReward> CoinCompetitionRewardList{"coincompetitionreward"};

    bool IsSound() const {
        const auto& prizes = CoinCompetitionRewardList;
        return !prizes.IsEmpty() &&
               std::ranges::is_sorted(prizes, {}, [](const auto& prize) { return int{prize.Score}; }) &&
               std::ranges::adjacent_find(prizes, std::ranges::greater_equal{},
                                          [](const auto& prize) { return int{prize.Id}; }) == prizes.end() &&
               std::ranges::all_of(prizes, [](const CoinCompetitionReward& prize) {
                   return prize.Score > 0 && !prize.RewardId.empty() && prize.RewardId.size() == prize.RewardNum.size();
               });
    }
};

}
