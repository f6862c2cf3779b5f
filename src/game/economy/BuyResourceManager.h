#pragma once
#include <functional>
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

// Whoever finds that the player lacks something asks here for the way to more: energy has a window of its own, gems are
// in the shop.
class BuyResourceManager : public Singleton<BuyResourceManager> {
public:
    enum class ShopPlace : int { Gem = 1, Flash = 2 };

    // False when there is no such way: then a few words say what is missing. The sources tell analytics what led there.
    bool TryShowBuyResource(int resId, const std::string& source, const std::string& storeSource);

    // The shop and the energy window set these at start-up.
    std::function<void(const std::string& source, ShopPlace place)> openStore;
    std::function<void(const std::string& source)> openEnergy;
    std::function<bool()> hasFreeThings;  // something in the shop costs nothing now
};

}
