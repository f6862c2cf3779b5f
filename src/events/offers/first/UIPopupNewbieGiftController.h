#pragma once
// The window of the Welcome Basket. When it follows the energy refill, it tells the advertising how that visit ended.
#include <string_view>

#include "events/offers/first/OneTimePackWindow.h"

namespace Game {

class UIPopupNewbieGiftController : public OneTimePackWindow {
public:
    // These return whether they opened the window.
    static bool CanShowUI(std::string_view source);  // starts the gift if the player is out of energy
    static bool CanShowUIBackHome();                 // shows a running gift again, once a day

private:
    OneTimePack& Pack() const override;
    OneTimePackItem& ItemOn(Node& node) const override;
    const char* AnalyticsName() const override { return "Newbie"; }
    void OnPackFinished() override;
    void OnCloseWindow(bool destroy) override;

    bool FollowsRefill() const { return args.source == "BuyEnergy"; }
};

}
