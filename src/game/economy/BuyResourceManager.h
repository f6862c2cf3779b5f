#pragma once
#include <string>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "framework/Singleton.h"

namespace Game {

// Whoever finds that the player lacks something asks here for the way to more: energy has a window of its own, gems are
// in the shop.
class BuyResourceManager : public Singleton<BuyResourceManager> {
public:
    enum class ShopPlace : int { Gem = 1, Flash = 2 };

    // False when there is no such way: then a few words say what is missing. The sources tell analytics what led there.
    bool TryShowBuyResource(int resId, const std::string& source, const std::string& data,
                            const std::string& storeSource);
};

// The shop provides this. Without it, the buttons that lead there are hidden.
class StoreEntrance : public Replaceable<StoreEntrance> {
public:
    virtual void Open(const std::string& source, BuyResourceManager::ShopPlace place) = 0;
    virtual bool HasFreeThings() const { return false; }
};

// The window that sells energy provides this.
class EnergyEntrance : public Replaceable<EnergyEntrance> {
public:
    virtual void Open(const std::string& source) = 0;
};

}
