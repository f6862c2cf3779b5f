#pragma once
// The part of OfferModel that does not depend on its record.
#include <string>

#include "events/kit/model/TimedEvent.h"
#include "events/offers/kit/Offer.h"

namespace Game {

class ScheduledOffer : public Offer {
public:
    TimedEvent& AsEvent() const { return event; }

    // The event is running and has something for the player. Its icon, pop-up and buttons all begin with this test.
    bool IsOnOffer() const { return event.IsRunning() && HasPacks(); }
    // The sheets have rows for the player's group, and the player has not taken them all. It is asked every second.
    virtual bool HasPacks() const = 0;

protected:
    ScheduledOffer(TimedEvent& event, OfferInfo terms) : Offer(terms), event(event) {}

    std::string CurrentRound() const override { return event.ActivityId; }
    bool PrepareDelivery() override;

private:
    TimedEvent& event;
};

}
