#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

// Sells the first three packs of an event that derives from EventPacks. "Root/Gift1" to "Root/Gift3" each show the
// goods in "Items", a RewardRow, and the price on "Button", a PriceButton.
class PackWindow : public EventWindow<> {
    void OnOpen() override;
};

}
