#pragma once
// The part of OfferModel that does not depend on its record.
#include "events/kit/packs/EventPacks.h"

namespace Game {

class ScheduledOffer : public EventPacks {
public:
    // The event is running and has something for the player. Its icon, pop-up and buttons all begin with this test.
    bool IsOnOffer() const { return AsEvent().IsRunning() && HasPacks(); }
    // The sheets have rows for the player's group, and the player has not taken them all. It is asked every second.
    virtual bool HasPacks() const = 0;
    virtual bool AsksForMoney() const { return true; }  // rather than bring what is paid for

protected:
    using EventPacks::EventPacks;

    static EventInfo AsOffer(EventInfo event, const SaleTerms& terms) {
        event.endReason = terms.reason;
        return event;
    }

    bool PurchaseSuccess(const Deal& deal) override = 0;
};

}
