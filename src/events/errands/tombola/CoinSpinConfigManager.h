#pragma once
#include <algorithm>
#include <utility>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/model/SheetRows.h"

namespace Config {

struct CoinSpinConfig {
    Field<int> Id{"Id"};
    Field<int> PreheatTime{"PreheatTime"};  // hours of preview; only the first row counts
};

// The coins for one spin. The last price of a group holds for all further spins.
struct CoinSpinConsume {
    Field<int> Id{"Id"};
    Field<int> Index{"Index"};  // which spin, from 1
    Field<int> ConsumeNum{"ConsumeNum"};
    Field<int> GroupId{"GroupId"};
};

struct CoinSpinStage {
    Field<int> Id{"Id"};
    Field<int> SpinIndex{"SpinIndex"};  // which wheel, from 1
    Field<int> GroupId{"GroupId"};
    Field<Ints> RewardId{"RewardId"};  // the fields: rows of the next sheet
    Field<Ints> RewardWeight{"RewardWeight"};
    Field<Ints> EndRewardId{"EndRewardId"};  // what the box holds
    Field<Ints> EndRewardNum{"EndRewardNum"};
    Field<int> ConsumeId{"ConsumeId"};    // unused
    Field<int> ConsumeNum{"ConsumeNum"};  // unused
};

struct CoinSpinReward {
    Field<int> Id{"Id"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
};

class CoinSpinConfigManager : public FeatureConfig<CoinSpinConfigManager> {
public:
    static constexpr const char* path = "Configs/CoinSpin/cionspin";
    static constexpr int Wheels = 3;
    static constexpr size_t MostFields = 8, MostInBox = 8;

    Table<CoinSpinConfig> CoinSpinConfigList{"coinspinconfig"};
    Table<CoinSpinConsume> CoinSpinConsumeList{"coinspinconsume"};
    Table<CoinSpinStage> CoinSpinStageList{"coinspinstage"};
    Table<CoinSpinReward> CoinSpinRewardList{"coinspinreward"};

    const CoinSpinStage* FindWheel(int wheel, int group) const {  // null beyond the last one
        const int played = Game::GroupWithRows(CoinSpinStageList, &CoinSpinStage::GroupId, {group});
        for (const CoinSpinStage& stage : CoinSpinStageList)
            if (stage.GroupId == played && stage.SpinIndex == wheel) return &stage;
        return nullptr;
    }

    void Check(Game::SheetCheck& check) {
        using Wheel = CoinSpinStage;
        check.HasRows(CoinSpinConfigList, CoinSpinConsumeList, CoinSpinStageList);
        check.Hours(CoinSpinConfigList, &CoinSpinConfig::PreheatTime);
        check.AboveZero(CoinSpinConsumeList, &CoinSpinConsume::ConsumeNum);
        check.Sorted(CoinSpinConsumeList, &CoinSpinConsume::Index, &CoinSpinConsume::GroupId);
        check.Entries(CoinSpinStageList, &Wheel::RewardId, 1, MostFields);
        check.Names(CoinSpinStageList, &Wheel::RewardId, CoinSpinRewardList);
        check.Weights(CoinSpinStageList, &Wheel::RewardWeight, &Wheel::RewardId);
        check.Rewards(CoinSpinStageList, &Wheel::EndRewardId, &Wheel::EndRewardNum);
        check.Entries(CoinSpinStageList, &Wheel::EndRewardId, 1, MostInBox);
        check.Each(CoinSpinStageList, &Wheel::GroupId, "a group with prices and all wheels", [this](int group) {
            for (int wheel = 1; wheel <= Wheels; ++wheel)
                if (!FindWheel(wheel, group)) return false;
            return std::ranges::count(CoinSpinConsumeList, group, &CoinSpinConsume::GroupId) > 0;
        });
        check.Goods(CoinSpinRewardList, &CoinSpinReward::RewardId, &CoinSpinReward::RewardNum);
    }
};

}
