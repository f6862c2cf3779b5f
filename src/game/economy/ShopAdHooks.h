#pragma once
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// What the advertising wants to hear from the shop. Without advertising nothing happens.
class ShopAdHooks : public Replaceable<ShopAdHooks> {
public:
    virtual void OnShopOpened() {}
    virtual void OnShopClosed() {}
    virtual void OnShopOperation() {}    // the player got something or renewed the flash sale
    virtual void OnPurchaseStarted() {}  // coming back from the store's payment sheet is no reason for an advert

    // Windows that offer a video. Closing one without taking anything may lead to an interstitial.
    enum class VideoOffer { RvShop, BuyEnergy };
    virtual void OnOfferOpened() {}
    virtual void OnOfferTaken() {}
    virtual void OnOfferClosed(VideoOffer) {}
};

}
