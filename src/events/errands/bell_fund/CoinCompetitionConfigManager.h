#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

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

    void Check(Game::SheetCheck& check) {
        using Prize = CoinCompetitionReward;
        check.Hours(CoinCompetitionConfigList, &CoinCompetitionConfig::PreheatTime);
        check.HasRows(CoinCompetitionRewardList);
        check.Counted(CoinCompetitionRewardList, &Prize::Id);
        check.AboveZero(CoinCompetitionRewardList, &Prize::Score);
        check.Rising(CoinCompetitionRewardList, &Prize::Score);
        check.Rewards(CoinCompetitionRewardList, &Prize::RewardId, &Prize::RewardNum);
    }
};

}
