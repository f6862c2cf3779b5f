#pragma once
// The rules of an offer whose packs, free or paid, are taken strictly in order. Its model derives from
// OfferModel<Record, PackChain>, and says where the steps lie and where the player stands.
#include <optional>

#include "events/kit/model/Uncollected.h"
#include "events/offers/kit/ChainStep.h"
#include "events/offers/kit/ScheduledOffer.h"
#include "store/model/PurchaseTrial.h"

namespace Game {

class PackChain : public ScheduledOffer {
public:
    virtual int GetCurIndex() const = 0;  // how many steps have been taken
    virtual void SetCurIndex(int index) = 0;
    virtual const ChainStep* StepAt(int index) const = 0;  // null outside the player's chain

    const ChainStep* CurrentStep() const { return StepAt(GetCurIndex()); }
    bool HasPacks() const final { return CurrentStep() != nullptr; }
    std::optional<Deal> FindDeal(int shopId) const final;

    // The `offer` of a PurchaseTrial.
    TrialSale SkipToPaidStep();

protected:
    using ScheduledOffer::ScheduledOffer;

    // Gives a free step, or starts the purchase of a paid one. Only the current step can be taken. `shown` is that step
    // as the window shows it; other sheets may have come since.
    void TakeStep(int index, const ChainStep* shown);

    virtual const Config::Table<ChainStep>& StepsOfAllGroups() const = 0;
    // Says how the window hears that the player has seen the rewards of this step.
    virtual GiveOptions RefreshAfter(int index) = 0;
    virtual void OnStepOrdered(const ChainStep&) {}
    virtual void OnStepPaid(const ChainStep&) {}

    // Whoever has paid for a step owns the free ones behind it. The record lists what they bring, so that the end can
    // pay it, also when the sheets of the run are gone.
    virtual Uncollected::Rewards& Owed() const = 0;
    void NoteOwed() const;  // when other sheets have come
    ResList TakeOwed();     // for Settle

private:
    bool PurchaseSuccess(const Deal& deal) final;
    std::optional<int> FindPaidStep(int shopId, int pack) const;  // any pack if it is 0
    void MoveOn(int steps);
    int CountFree(int from) const;  // steps in a row
    int StepsPaidFor() const;
    ResList FreeRewards(int from) const;
    void GiveStep(int index, const Deal& step);
};

}
