#include "events/offers/kit/PackChain.h"

#include <string>
#include <utility>

#include "config/global/ShopTables.h"
#include "store/model/StoreModel.h"

namespace Game {

void PackChain::TakeStep(int index) {
    if (!IsOnOffer() || index != GetCurIndex()) return;
    const ChainStep& step = *CurrentStep();
    if (step.IsFree()) {
        AddCurIndex();
        GiveStep(index);
    } else if (step.IsPaid()) {
        OnStepOrdered(step);
        StoreModel::Instance().Purchase(step.ConsumeAmount);
    }
}

// A payment from an earlier run can be for a step further on. The chain still moves on by one, so a free step that it
// passes over comes along.
bool PackChain::PurchaseSuccess(const Config::TableShop& row) {
    const std::optional<int> paid = FindPaidStep(row.id);
    if (!paid) return false;
    const int current = GetCurIndex();
    OnStepPaid(*StepAt(*paid));
    AddCurIndex();
    if (StepAt(current)->IsFree()) GiveStep(current);
    GiveStep(*paid);
    return true;
}

void PackChain::GiveStep(int index) {
    const ChainStep& step = *StepAt(index);
    GiveOptions options = RefreshAfter(index);
    options.data1 = std::to_string(step.Id);
    Give(step.Rewards(), std::move(options));
}

// Looks from the current step on.
std::optional<int> PackChain::FindPaidStep(int shopId) const {
    for (int index = GetCurIndex(); const ChainStep* step = StepAt(index); ++index)
        if (step->IsSoldAs(shopId)) return index;
    return {};
}

std::optional<ResList> PackChain::FindPack(int shopId) const {
    if (std::optional<int> index = FindPaidStep(shopId)) return StepAt(*index)->Rewards();
    for (const ChainStep& step : StepsOfAllGroups())
        if (step.IsSoldAs(shopId)) return step.Rewards();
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
