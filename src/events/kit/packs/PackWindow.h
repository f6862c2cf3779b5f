#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

// Sells the first three packs of an event that derives from EventPacks. "Root/Gift1" to "Root/Gift3" each show the
// goods in "Items", a RewardRow, and the price on "Button", a PriceButton.
class PackWindow : public EventWindow<> {
    void OnOpen() override;
    // It closes for whoever has finished the event: they have no use for more.
    int64_t TimeLeft() const override { return Owner().IsAvailable() ? EventWindow::TimeLeft() : 0; }
};

}
