#pragma once
#include "events/kit/views/EventWindow.h"
#include "events/offers/kit/ScheduledOffer.h"

namespace Game {

// The window of a scheduled offer. When the server replaces the run, it shows the packs of the new one, so that nobody
// taps what is no longer on sale. It closes when nothing is.
template <class Arguments = NoArgs>
class OfferWindow : public EventWindow<Arguments> {
protected:
    void OnTimeUp() override {
        this->template Owner<ScheduledOffer>().IsOnOffer() ? this->OnOpen() : this->AnimCloseWindow();
    }
};

}
