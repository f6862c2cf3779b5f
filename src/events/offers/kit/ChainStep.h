#pragma once
#include <algorithm>

#include "config/FeatureConfig.h"
#include "store/model/ProductKind.h"
#include "store/packs/Deal.h"

namespace Game {

// One pack of a StepOffer, as its sheet has it.
struct ChainStep {
    explicit ChainStep(const char* amounts = "Amount") : Amount(amounts) {}

    Field<int> Id{"Id"};
    Field<Config::Ints> RewardId{"RewardId"};  // some sheets spell it RewardID
    Field<Config::Ints> Amount;
    Field<int> ConsumeType{"ConsumeType"};      // a step that is neither free nor paid cannot be taken
    Field<int> ConsumeAmount{"ConsumeAmount"};  // the shop row of a paid step

    bool IsFree() const { return ConsumeType == 1; }
    bool IsPaid() const { return ConsumeType == 2; }
    bool IsSoldAs(int shopId) const { return IsPaid() && ConsumeAmount == shopId; }
    ResList Rewards() const { return ResData::FromLists(RewardId, Amount); }
    Deal AsDeal() const { return {.shopId = ConsumeAmount, .pack = Id, .goods = Rewards()}; }

    // It has real contents and, if it is paid, is sold as this kind of product.
    bool IsSound(eProductType product) const;
};

// Leaves out the steps that are not sound, and with a paid one its chains: whoever could not buy the first pack would
// get the free ones behind it for nothing. Returns whether a chain is left, or the sheet had none.
template <class Step, class Chain>
bool DropBadSteps(Config::Table<Step>& steps, Config::Table<Chain>& chains, eProductType product) {
    Config::Ints broken;
    for (const ChainStep& step : steps)
        if (!step.IsFree() && !step.IsSound(product)) broken.push_back(step.Id);
    steps.Keep([product](const ChainStep& step) { return step.IsSound(product); });
    return chains.IsEmpty() || chains.Keep([&broken](const Chain& chain) {
        const Config::Ints& ids = chain.ListData;
        return std::ranges::find_first_of(ids, broken) == ids.end();
    });
}

}
