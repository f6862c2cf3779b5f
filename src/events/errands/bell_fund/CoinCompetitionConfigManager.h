#pragma once
#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"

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

    bool DropBadRows() {
        Mend(CoinCompetitionRewardList,
             [](auto& prize) { return Game::PackRows::DropBadContents(prize.RewardId, prize.RewardNum); });
        auto isPrize = [](const CoinCompetitionReward& prize) {
            return prize.Id > 0 && prize.Score > 0 && !prize.RewardId.empty();
        };
        return CoinCompetitionRewardList.Keep(isPrize) &&
               KeepRising(CoinCompetitionRewardList, &CoinCompetitionReward::Id) &&
               KeepRising(CoinCompetitionRewardList, &CoinCompetitionReward::Score, Rise::OrStay);
    }
};

}
