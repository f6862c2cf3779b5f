#pragma once
// The rules of a chain of packs: each step can be taken as soon as the one before it is.
#include "events/offers/kit/StepOffer.h"
#include "store/model/PurchaseTrial.h"

namespace Game {

class PackChain : public StepOffer {
public:
    std::optional<Deal> FindDeal(int shopId) const final;

    // The `offer` of a PurchaseTrial.
    TrialSale SkipToPaidStep();
    void TakeFreeSteps();  // the `claim` of an EventTrial

protected:
    using StepOffer::StepOffer;

    // Gives a free step, or starts the purchase of a paid one. Only the current step can be taken. `shown` is that step
    // as the window shows it; other sheets may have come since.
    void TakeStep(int index, const ChainStep* shown);

    virtual const Config::Table<ChainStep>& StepsOfAllGroups() const = 0;
    // Says how the window hears that the player has seen the rewards of this step.
    virtual GiveOptions RefreshAfter(int index) = 0;
    virtual void OnStepOrdered(const ChainStep&) {}
    virtual void OnStepPaid(const ChainStep&) {}

private:
    bool PurchaseSuccess(const Deal& deal) final;
    void GiveStep(int index, const Deal& step);
};

}
