#pragma once
#include "events/kit/views/EventWindow.h"
#include "events/offers/one_or_all/ThreeGiftSheets.h"

namespace Game {

// The window of either one-or-all deal: three packs, and the button that buys them all. A purchase closes it.
class UIPopupThreeGiftController : public EventWindow<> {
public:
    void PrivateAwake() override;

private:
    void OnOpen() override;
    int64_t TimeLeft() const override;

    const Config::ThreeGiftLevelConfig* level = nullptr;  // whose packs and prices are shown
};

}
