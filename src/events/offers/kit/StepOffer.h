#pragma once
// An offer whose packs, free or paid, are taken in order. Its model derives from OfferModel<Record, StepOffer>, and
// says where the steps lie and where the player stands. PackChain.h adds the rules of a chain without days.
//
// Whoever has paid for a step owns the free ones behind it. The record lists what they bring, so that the end can pay
// it, also when the sheets of the run are gone.
#include <optional>

#include "events/kit/model/Uncollected.h"
#include "events/offers/kit/ChainStep.h"
#include "events/offers/kit/ScheduledOffer.h"

namespace Game {

class StepOffer : public ScheduledOffer {
public:
    virtual int GetCurIndex() const = 0;  // how many steps have been taken
    virtual void SetCurIndex(int index) = 0;
    virtual const ChainStep* StepAt(int index) const = 0;  // null outside the player's steps

    const ChainStep* CurrentStep() const { return StepAt(GetCurIndex()); }
    bool HasPacks() const override { return CurrentStep() != nullptr; }
    bool AsksForMoney() const override { return Owed().IsEmpty(); }
    // The step with the free ones behind it. `shown` is that step as a window shows it; other sheets may have come
    // since.
    Deal DealAt(int index, const ChainStep* shown = nullptr) const;

protected:
    using ScheduledOffer::ScheduledOffer;

    // Looks from the current step on. Any pack will do if it is 0.
    std::optional<int> FindPaidStep(int shopId, int pack = 0) const;
    void MoveOn(int steps);

    virtual Uncollected::Rewards& Owed() const = 0;
    void NoteOwed() const;  // for FollowSheets
    ResList TakeOwed();
    // For Settle. Older versions noted neither the run's end nor what is owed: then the step tells.
    ResList SettleSteps(Saved<int64_t>& endOfRun);

private:
    int CountFree(int from) const;  // steps in a row
    int StepsPaidFor() const;
    ResList FreeRewards(int from) const;
};

}
