#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/packs/Deal.h"
#include "store/model/ProductKind.h"

namespace Game {

// One pack of a PackChain, as its sheet has it.
struct ChainStep {
    Field<int> Id{"Id"};
    Field<Config::Ints> RewardId{"RewardId"};  // some sheets spell it RewardID
    Field<Config::Ints> Amount{"Amount"};
    Field<int> ConsumeType{"ConsumeType"};      // a step that is neither free nor paid cannot be taken
    Field<int> ConsumeAmount{"ConsumeAmount"};  // the shop row of a paid step

    bool IsFree() const { return ConsumeType == 1; }
    bool IsPaid() const { return ConsumeType == 2; }
    bool IsSoldAs(int shopId) const { return IsPaid() && ConsumeAmount == shopId; }
    ResList Rewards() const { return ResData::FromLists(RewardId, Amount); }
    Deal AsDeal() const { return {.shopId = ConsumeAmount, .pack = Id, .goods = Rewards()}; }

    // Every step has real contents, and each paid one is sold as this kind of product.
    static bool AreSound(const Config::Table<ChainStep>& steps, eProductType product);
};

}
