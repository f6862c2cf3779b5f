#pragma once
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// What the advertising wants to hear from the shop. Without advertising nothing happens.
class ShopAdHooks : public Replaceable<ShopAdHooks> {
public:
    virtual void OnShopOperation() {}    // the player bought gems or renewed the flash sale
    virtual void OnPurchaseStarted() {}  // coming back from the store's payment sheet is no reason for an advert
};

}
