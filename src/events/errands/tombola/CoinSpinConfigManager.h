#pragma once
#include <algorithm>
#include <utility>

#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "config/Weights.h"
#include "events/kit/packs/BadContents.h"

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

    // Null beyond the last wheel. Where a group lacks one, that of another group stands in, or else another wheel.
    const CoinSpinStage* FindWheel(int wheel, int group) const {
        if (wheel < 1 || wheel > Wheels || CoinSpinStageList.IsEmpty()) return nullptr;
        return &*std::ranges::min_element(CoinSpinStageList, {}, [=](const CoinSpinStage& stage) {
            return std::pair(stage.SpinIndex != wheel, stage.GroupId != group);
        });
    }

    // A field without a weight is won with the last ones.
    bool DropBadRows() {
        auto isWheel = [](const CoinSpinStage& stage) {
            return !stage.RewardId.empty() && stage.RewardId.size() <= MostFields && !stage.EndRewardId.empty() &&
                   stage.EndRewardId.size() <= MostInBox;
        };
        Mend(CoinSpinRewardList,
             [](auto& prize) { return Game::PackRows::DropBadContents(prize.RewardId, prize.RewardNum); });
        CoinSpinRewardList.Keep([](const CoinSpinReward& prize) { return !prize.RewardId.empty(); });
        Mend(CoinSpinStageList, [this](CoinSpinStage& stage) {
            const bool isBoxMended = Game::PackRows::DropBadContents(stage.EndRewardId, stage.EndRewardNum);
            const bool areFieldsMended = FillEmptyFields(stage);
            return MendWeights(stage.RewardWeight, stage.RewardId.size()) || areFieldsMended || isBoxMended;
        });
        FillEmptyBoxes();
        return !CoinSpinConfigList.IsEmpty() &&
               CoinSpinConsumeList.Keep([](const CoinSpinConsume& price) { return price.ConsumeNum > 0; }) &&
               CoinSpinStageList.Keep(isWheel);
    }

private:
    // A save knows the fields that are won by their places. So an empty one stays, with the wheel's commonest prize.
    bool FillEmptyFields(CoinSpinStage& stage) const {
        Ints fields = stage.RewardId;
        const Ints& weights = stage.RewardWeight;
        auto isEmpty = [this](int prize) { return !CoinSpinRewardList.Find(prize); };
        if (std::ranges::none_of(fields, isEmpty)) return false;
        int commonest = 0, most = -1;
        for (size_t i = 0; i < fields.size(); ++i) {
            const int weight = i < weights.size() ? weights[i] : 0;
            if (isEmpty(fields[i]) || weight <= most) continue;
            commonest = fields[i];
            most = weight;
        }
        std::ranges::replace_if(fields, isEmpty, commonest);
        stage.RewardId = most < 0 ? Ints() : fields;
        return true;
    }

    // A wheel whose box held nothing but unknown things stays, with the box of the wheel that would else stand in.
    void FillEmptyBoxes() {
        std::vector<CoinSpinStage> others(CoinSpinStageList.begin(), CoinSpinStageList.end());
        std::erase_if(others, [](const CoinSpinStage& other) { return other.EndRewardId.empty(); });
        if (others.empty()) return;
        Mend(CoinSpinStageList, [&others](CoinSpinStage& stage) {
            if (!stage.EndRewardId.empty()) return false;
            const CoinSpinStage& nearest = *std::ranges::min_element(others, {}, [&stage](const CoinSpinStage& other) {
                return std::pair(other.SpinIndex != stage.SpinIndex, other.GroupId != stage.GroupId);
            });
            stage.EndRewardId = nearest.EndRewardId;
            stage.EndRewardNum = nearest.EndRewardNum;
            return true;
        });
    }
};

}
