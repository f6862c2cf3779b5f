#include "events/offers/kit/PackChain.h"

#include <string>
#include <utility>

namespace Game {

void PackChain::TakeStep(int index, const ChainStep* shown) {
    if (!IsOnOffer() || index != GetCurIndex()) return;
    const ChainStep& step = shown ? *shown : *CurrentStep();
    if (step.IsFree()) {
        AddCurIndex();
        GiveStep(index, step.AsDeal());
    } else if (step.IsPaid()) {
        OnStepOrdered(step);
        Sell(step.AsDeal());
    }
}

// The payment can be for a step further on, if the sheets have changed. The chain still moves on by one, so a free step
// that it passes over comes along.
bool PackChain::PurchaseSuccess(const Deal& deal) {
    const std::optional<int> paid = FindPaidStep(deal.shopId, deal.pack);
    if (!paid) return false;
    const int current = GetCurIndex();
    OnStepPaid(*StepAt(*paid));
    AddCurIndex();
    if (const ChainStep* passed = StepAt(current); passed->IsFree()) GiveStep(current, passed->AsDeal());
    GiveStep(*paid, deal);
    return true;
}

void PackChain::GiveStep(int index, const Deal& step) {
    GiveOptions options = RefreshAfter(index);
    options.data1 = std::to_string(step.pack);
    Give(step.goods, std::move(options));
}

// Looks from the current step on.
std::optional<int> PackChain::FindPaidStep(int shopId, int pack) const {
    for (int index = GetCurIndex(); const ChainStep* step = StepAt(index); ++index)
        if (step->IsSoldAs(shopId) && (pack == 0 || pack == step->Id)) return index;
    return {};
}

std::optional<Deal> PackChain::FindDeal(int shopId) const {
    if (std::optional<int> index = FindPaidStep(shopId, 0)) return StepAt(*index)->AsDeal();
    for (const ChainStep& step : StepsOfAllGroups())
        if (step.IsSoldAs(shopId)) return step.AsDeal();
    return {};
}

TrialSale PackChain::SkipToPaidStep() {
    AsEvent().UpdateActivityState();
    for (int index = GetCurIndex(); const ChainStep* step = StepAt(index); ++index) {
        if (!step->IsPaid()) continue;
        SetCurIndex(index);
        return {step->ConsumeAmount, step->Rewards()};
    }
    return {};
}

}
