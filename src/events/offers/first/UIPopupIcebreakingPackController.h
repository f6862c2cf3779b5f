#pragma once
// The windows of the two first-purchase packs, and the tests that let them pop up. A test returns whether it opened the
// window.
#include "events/offers/first/OneTimePackWindow.h"

namespace Game {

// After it has closed, the tutorial may point to the shop's free gift.
class IceBreakPackWindow : public OneTimePackWindow {
    const char* AnalyticsName() const override { return "IceBreak"; }
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;
};

class UIPopupIcebreakingPackController : public IceBreakPackWindow {
public:
    static bool CanShowUI();                   // once a day; the first time starts the pack
    static bool CanShowUILevelUp();            // the same, but only at the pack's own level
    static bool CanShowUIWithOutOpenWindow();  // only tells whether the pack can be offered
    static bool CanShowUIWithOpenWindow();     // records nothing

private:
    OneTimePack& Pack() const override;
    OneTimePackItem& ItemOn(Node& node) const override;
};

class UIPopupIcebreakingPackRemoveAdsController : public IceBreakPackWindow {
public:
    static bool CanShowUI();  // once ever, after an interstitial that the player did not ask for

private:
    OneTimePack& Pack() const override;
    OneTimePackItem& ItemOn(Node& node) const override;
};

}
