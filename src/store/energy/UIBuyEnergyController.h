#pragma once
#include <string>

#include "ui/windows/Window.h"

namespace Game {

namespace Ad {
struct EnergyShop;
}

struct BuyEnergyArgs {
    std::string source;  // tells analytics what led here
};

// Sells a refill of energy for gems, dearer each time that day, and a little for a video. The tutorial's refill is
// free. Closing it without taking anything may bring up the energy packs.
class UIBuyEnergyController : public Window<BuyEnergyArgs> {
public:
    static void OpenUI(const std::string& source) { UIManager::Open<UIBuyEnergyController>({source}); }
    static void SaveConsumeDiamond(int price);  // keeps the highest price of each of the last seven days

    void PrivateAwake() override;
    void OnCloseClicked() override;
    void ClickUIMask() override;

private:
    enum class Outcome { Taken, Declined };

    void OnOpen() override;
    int PriceOfToday() const;
    void ShowPrice(int gems);
    void OfferFreeRefill();
    void Buy();

    void InitVideoOffer();
    static bool IsLastVideo();
    static void AfterVideo(bool watched);
    void PlayInterstitial();

    void OnCloseClick(Outcome outcome);

    const Ad::EnergyShop* dailyShop = nullptr;
    int price = 0;
    bool isLastVideo = false;  // the one that was pressed completes the views that the energy takes
};

}
