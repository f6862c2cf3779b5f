#pragma once
#include <algorithm>

#include "config/FeatureConfig.h"
#include "config/RewardLimit.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

// What it costs to have an order with so many stars served at once.
struct StarJourneyConfig {
    Field<int> Id{"Id"};
    Field<Ints> OrderPriceRange{"OrderPriceRange"};  // unused
    Field<int> StarNum{"StarNum"};
    Field<int> DiscountLimit{"DiscountLimit"};  // offers in a stage, shown and taken
    Field<int> Discount{"Discount"};            // percent of the price that is left to pay
    Field<int> Coefficient{"Coefficient"};      // divides the gem price of the missing items
};

// A stage, and how its prize is drawn: first items that hard orders lack, then middle ones, then others. Each draw has
// a band of prices, and counts with their weights.
struct StarJourneyStage {
    Field<int> Id{"Id"};            // from 1
    Field<int> StarNum{"StarNum"};  // 0: as many as in the last row
    Field<Ints> ItemNum{"ItemNum"};
    Field<Ints> ItemWeight{"ItemWeight"};
    Field<Ints> Random5OrderRange{"Random5OrderRange"};
    Field<Ints> Random5OrderNum{"Random5OrderNum"};
    Field<Ints> Random5OrderWeight{"Random5OrderWeight"};
    Field<Ints> Random4OrderRange{"Random4OrderRange"};
    Field<Ints> Random4OrderNum{"Random4OrderNum"};
    Field<Ints> Random4OrderWeight{"Random4OrderWeight"};
    Field<Ints> RandomOtherOrderRange{"RandomOtherOrderRange"};
    Field<Ints> RandomOtherOrderNum{"RandomOtherOrderNum"};
    Field<Ints> RandomOtherOrderWeight{"RandomOtherOrderWeight"};
};

// How many orders of a type carry stars, by stage. The list ends where the sheet has its last row.
struct StarJourneyTaskLimit {
    Field<int> Id{"Id"};
    Field<int> OrderType{"OrderType"};  // -1 never asks for new orders
    Field<int> LimitNum{"LimitNum"};    // the stars on one order
    Field<Ints> TaskNum{"TaskNum"};
    Field<Ints> TaskNumLevel10{"TaskNumLevel10"};  // for players who began at level 10 or above
};

class StarJourneyConfigManager : public FeatureConfig<StarJourneyConfigManager> {
public:
    static constexpr const char* path = "Configs/StarJourney/starjourney";
    Table<StarJourneyConfig> StarJourneyConfigList{"starjourneyconfig"};
    Table<StarJourneyStage> StarJourneyStageList{"starjourneystage"};
    Table<StarJourneyTaskLimit> StarJourneyTaskLimitList{"starjourneytasklimit"};

    void Check(Game::SheetCheck& check) {
        using Price = StarJourneyConfig;
        using Stage = StarJourneyStage;
        using Limit = StarJourneyTaskLimit;
        check.AboveZero(StarJourneyConfigList, &Price::Coefficient, &Price::Discount);
        check.HasRows(StarJourneyStageList);
        check.Counted(StarJourneyStageList, &Stage::Id);
        check.Each(StarJourneyStageList, &Stage::StarNum, "a number of stars",
                   [this](int stars) { return stars > 0 || (stars == 0 && LastStarNum() > 0); });
        check.Weights(StarJourneyStageList, &Stage::ItemWeight, &Stage::ItemNum);
        check.Weights(StarJourneyStageList, &Stage::Random5OrderWeight, &Stage::Random5OrderNum);
        check.Weights(StarJourneyStageList, &Stage::Random4OrderWeight, &Stage::Random4OrderNum);
        check.Weights(StarJourneyStageList, &Stage::RandomOtherOrderWeight, &Stage::RandomOtherOrderNum);
        check.Each(StarJourneyStageList, &Stage::ItemNum, "what a player could place", [](const Ints& items) {
            return std::ranges::all_of(items, [](int count) { return count <= RewardLimit::MostPieces; });
        });
        for (auto range : {&Stage::Random5OrderRange, &Stage::Random4OrderRange, &Stage::RandomOtherOrderRange})
            check.Entries(StarJourneyStageList, range, 2, 2);
        const size_t quotas = std::min(StarJourneyStageList.Count(), StarJourneyTaskLimitList.Count());
        check.Entries(StarJourneyTaskLimitList, &Limit::TaskNum, quotas);
        check.Entries(StarJourneyTaskLimitList, &Limit::TaskNumLevel10, quotas);
    }
    // What stages without a number of their own ask for.
    int LastStarNum() const { return StarJourneyStageList[StarJourneyStageList.Count() - 1].StarNum; }
};

}
