#pragma once
#include <algorithm>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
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

    void Check(Game::SheetCheck& check) {
        using Row = FrenzyCardReward;
        check.HasRows(FrenzyCardRewardList);
        check.Each(FrenzyCardRewardList, &Row::OrderPriceMax, "rising",
                   [](const Ints& bounds) { return std::ranges::is_sorted(bounds); });
        check.Each(FrenzyCardRewardList, &Row::RewardCardId, "a card for each band", [](const Row& row) {
            auto isCard = [](int id) { return id == 0 || Game::PackRows::IsKnown(id); };
            return row.RewardCardId.size() >= row.OrderPriceMax.size() && std::ranges::all_of(row.RewardCardId, isCard);
        });
    }
};

}
