#pragma once
#include <algorithm>

#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/PackRows.h"

namespace Config {

// Which card the orders of one slot bring. Band i holds the difficulties above OrderPriceMax[i], up to and including
// the next bound; the last band has no upper end.
struct FrenzyCardReward {
    Field<int> Id{"Id"};
    Field<int> SlotId{"SlotId"};
    Field<Ints> OrderPriceMax{"OrderPriceMax"};
    Field<Ints> RewardCardId{"RewardCardId"};  // one for each band; 0 is no card
};

class FrenzyCardConfigManager : public FeatureConfig<FrenzyCardConfigManager> {
public:
    static constexpr const char* path = "Configs/FrenzyCard/frenzycard";
    Table<FrenzyCardReward> FrenzyCardRewardList{"frenzycardreward"};

    bool DropBadRows() {
        auto isUnknown = [](int card) { return card != 0 && !Game::PackRows::AreContents({card}, {1}); };
        Mend(FrenzyCardRewardList, [&](FrenzyCardReward& row) {
            const bool hasUnknown = std::ranges::any_of(row.RewardCardId, isUnknown);
            std::ranges::replace_if(row.RewardCardId, isUnknown, 0);
            return hasUnknown;
        });
        return FrenzyCardRewardList.Keep([](const FrenzyCardReward& row) {
            return row.RewardCardId.size() >= row.OrderPriceMax.size() && std::ranges::is_sorted(row.OrderPriceMax);
        });
    }
};

}
