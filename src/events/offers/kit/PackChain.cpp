#include "events/offers/kit/PackChain.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"

namespace Game {

void PackChain::TakeStep(int index, const ChainStep* shown) {
    if (!IsOnOffer() || index != GetCurIndex()) return;
    const ChainStep& step = shown ? *shown : *CurrentStep();
    if (step.IsFree()) {
        MoveOn(1);
        GiveStep(index, step.AsDeal());
    } else if (step.IsPaid()) {
        OnStepOrdered(step);
        Sell(DealAt(index, &step));
    }
}

// The payment can be for a step further on, if the sheets have changed. The chain still moves on by one, so a free step
// that it passes over comes along.
bool PackChain::PurchaseSuccess(const Deal& deal) {
    const std::optional<int> paid = FindPaidStep(deal.shopId, deal.pack);
    if (!paid) return false;
    const int current = GetCurIndex();
    OnStepPaid(*StepAt(*paid));
    MoveOn(1);
    if (const ChainStep* passed = StepAt(current); passed->IsFree()) GiveStep(current, passed->AsDeal());
    Deal given = deal;
    if (!AsEvent().HasTimeLeft()) {
        std::ranges::copy(TakeOwed(), std::back_inserter(given.goods));
        given.goods = AddUp(given.goods);
    }
    GiveStep(*paid, given);
    return true;
}

void PackChain::GiveStep(int index, const Deal& step) {
    GiveOptions options = RefreshAfter(index);
    options.data1 = std::to_string(step.pack);
    Give(step.goods, std::move(options));
}

std::optional<Deal> PackChain::FindDeal(int shopId) const {
    if (std::optional<int> index = FindPaidStep(shopId)) return DealAt(*index);
    for (const ChainStep& step : StepsOfAllGroups())
        if (step.IsSoldAs(shopId)) return step.AsDeal();
    return {};
}

void PackChain::TakeFreeSteps() {
    while (IsOnOffer() && CurrentStep()->IsFree()) TakeStep(GetCurIndex(), nullptr);
}

TrialSale PackChain::SkipToPaidStep() {
    AsEvent().UpdateActivityState();
    UserData::Instance().AddRes(TakeOwed(), AsEvent().Info().endReason);
    for (int index = GetCurIndex(); const ChainStep* step = StepAt(index); ++index) {
        if (!step->IsPaid()) continue;
        MoveOn(index - GetCurIndex());
        const Deal deal = DealAt(index);
        return {deal.shopId, deal.goods, deal.gifts};
    }
    return {};
}

}
