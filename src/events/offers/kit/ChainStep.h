#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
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
};

// Each step gives something, is sold as this kind of product if it is paid, and has its chain.
template <class Step, class Chain>
void CheckSteps(SheetCheck& check, const Config::Table<Step>& steps, const Config::Table<Chain>& chains,
                eProductType product) {
    check.Goods(steps, &ChainStep::RewardId, &ChainStep::Amount);
    check.Each(steps, &ChainStep::ConsumeAmount, "a shop row of this event", [product](const ChainStep& step) {
        return !step.IsPaid() || PackRows::IsShopRowOf(product, step.ConsumeAmount);
    });
    check.Names(chains, &Chain::ListData, steps);
}

}
