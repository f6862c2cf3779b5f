#include "events/offers/kit/PackChain.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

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
        Deal deal = step.AsDeal();
        deal.gifts = FreeRewards(index + 1);
        Sell(deal);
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
    const bool isOver = !AsEvent().IsInitFromServer() || AsEvent().IsTimeUp();
    if (isOver) std::ranges::copy(TakeOwed(), std::back_inserter(given.goods));
    GiveStep(*paid, given);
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

void PackChain::MoveOn(int steps) {
    SetCurIndex(GetCurIndex() + steps);
    NoteOwed();
}

// --- The free steps behind a paid one

int PackChain::CountFree(int from) const {
    constexpr int most = 7;  // a tail may repeat for ever
    int count = 0;
    while (count < most && StepAt(from + count) && StepAt(from + count)->IsFree()) ++count;
    return count;
}

ResList PackChain::FreeRewards(int from) const {
    ResList rewards;
    for (int i = 0; i < CountFree(from); ++i)
        std::ranges::copy(StepAt(from + i)->Rewards(), std::back_inserter(rewards));
    return rewards;
}

int PackChain::StepsPaidFor() const {
    int before = GetCurIndex() - 1;
    while (StepAt(before) && StepAt(before)->IsFree()) --before;
    return StepAt(before) && StepAt(before)->IsPaid() ? CountFree(GetCurIndex()) : 0;
}

void PackChain::NoteOwed() const {
    Owed().Clear();
    if (StepsPaidFor() > 0) Uncollected::Add(Owed(), FreeRewards(GetCurIndex()));
}

ResList PackChain::TakeOwed() {
    ResList owed = Uncollected::TakeAll(Owed());
    if (!owed.empty()) MoveOn(StepsPaidFor());
    return owed;
}

std::optional<Deal> PackChain::FindDeal(int shopId) const {
    if (std::optional<int> index = FindPaidStep(shopId, 0)) {
        Deal deal = StepAt(*index)->AsDeal();
        deal.gifts = FreeRewards(*index + 1);
        return deal;
    }
    for (const ChainStep& step : StepsOfAllGroups())
        if (step.IsSoldAs(shopId)) return step.AsDeal();
    return {};
}

TrialSale PackChain::SkipToPaidStep() {
    AsEvent().UpdateActivityState();
    UserData::Instance().AddRes(TakeOwed(), AsEvent().Info().endReason);
    for (int index = GetCurIndex(); const ChainStep* step = StepAt(index); ++index) {
        if (!step->IsPaid()) continue;
        MoveOn(index - GetCurIndex());
        return {step->ConsumeAmount, step->Rewards(), FreeRewards(index + 1)};
    }
    return {};
}

}
