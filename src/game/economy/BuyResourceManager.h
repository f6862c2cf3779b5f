#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "framework/Singleton.h"
#include "game/economy/ResData.h"

namespace Config {
struct TableShop;
}

namespace Game {

namespace Ad {
struct BuyResource;
}

// What is missing. The texts tell analytics what led there; `storeSource` is the one that the shop reports.
struct ResourceOfferArgs {
    int resId = -1;
    std::string source, data, storeSource;
};

// Whoever finds that the player lacks something asks here for the way to more: energy has a window of its own, gems are
// in the shop.
class BuyResourceManager : public Singleton<BuyResourceManager> {
public:
    enum class ShopPlace : int { Gem = 1, Flash = 2 };

    // Returns false when there is no such way.
    bool TryShowBuyResource(int resId, const std::string& source, const std::string& data,
                            const std::string& storeSource);

    // ---- The offer of coins, gems or energy for money. Each purchase of a UTC day leads to a larger one.

    // Opens the offer, unless the player has none or has declined it today.
    bool CanShowBuyResource(int resId, const std::string& source, const std::string& data,
                            const std::string& storeSource);
    struct Offer {
        int shopId = -1, rewardNum = 0;
        std::string iconName;
    };
    std::optional<Offer> GetBuyResourceData(int resId) const;
    const Ad::BuyResource* GetBuyResource() const;  // the row in force, or null

    static std::optional<ResData> FindRewardByShopId(int shopId, const Ad::BuyResource& row);
    std::optional<ResData> FindReward(const Config::TableShop& config) const;  // in any row
    void PurchaseSuccess(const Config::TableShop& config);

    // ---- The offer's record

    void InitResData(int resId);            // starts the resource's day
    int64_t GetPopUpTime(int resId) const;  // when that day ends, in seconds
    void SetPopUpData(int resId, int64_t time);
    bool IsCloseResView(int resId) const;
    void SetResCloseData(int resId, bool isClose);
    int GetResIndex(int resId) const;
    void SetIndexData(int resId, int index);
    void AddResIndex(int resId) { SetIndexData(resId, GetResIndex(resId) + 1); }
};

// The shop provides this. Without it, the buttons that lead there are hidden.
class StoreEntrance : public Replaceable<StoreEntrance> {
public:
    virtual void Open(const std::string& source, BuyResourceManager::ShopPlace place) = 0;
    virtual bool HasFreeThings() const { return false; }
    virtual void OpenOffer(const ResourceOfferArgs&) {}
};

// The window that sells energy provides this.
class EnergyEntrance : public Replaceable<EnergyEntrance> {
public:
    virtual void Open(const std::string& source) = 0;
};

}

extern template class Framework::Singleton<Game::BuyResourceManager>;
