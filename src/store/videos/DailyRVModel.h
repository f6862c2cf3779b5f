#pragma once
// The daily video shop: one list a local day, whose items are taken strictly in order. An item costs a video, gems,
// coins, money or nothing. Purchases move the player between price tiers, which choose the next day's list.
#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Manager.h"
#include "platform/draw/Texture.h"
#include "store/packs/PackSeller.h"

namespace Game {

namespace Ad {
struct RVshopList;
struct RVshopResource;
struct RvShopPriceRules;
}

class DailyRVModel : public Manager<DailyRVModel>, public PackSeller {
public:
    DailyRVModel();

    using Item = Ad::RVshopResource;
    enum ConsumeType : int { Video = 1, Gems, Free, Purchase, Coins };

    // ---- Starting lists
    void LevelPassed4RVShop();  // starts the very first list once the shop is unlocked
    void UpdateRVShopState();   // starts the next one after midnight
    void RefreshRVShopList();
    const Ad::RVshopList* GetRvShopList();  // for the player's tier and level

    // ---- The running list, or the one that the player would get now
    std::vector<const Item*> GetCurRVShopList();
    int CurRvShopElementIdx() const;
    bool IsRVShopInCd() const;
    bool IsRVShopOpen() { return IsRVShopInCd() && !IsRVShopListFinished(CurRvShopElementIdx()); }
    bool IsRVShopListFinished(int index) { return index >= static_cast<int>(GetCurRVShopList().size()); }
    bool CheckRVShopListReward(int index) { return !IsRVShopListFinished(index); }
    bool IsLastIndexInCurRVShopList(int index) { return IsRVShopListFinished(index + 1); }
    bool HasGotInCurRVShopList(int index) const;
    bool IsRVShopItemInCurListPurple(int /*index*/) const { return false; }
    SpritePtr GetCurRVShopListItemImg();
    std::string GetCurRVShopListRestTimeString() const;
    static bool IsNoConstrainRV(std::string_view placement);

    // ---- Taking items

    // Names the current item while a video plays, during which the list may change.
    struct Ticket {
        const Item* item = nullptr;
        int index = 0;
        int64_t listOpenTime = 0;
    };
    Ticket CurrentTicket();
    // Grants the item and moves the list on, unless another list has begun. `shown` runs after the reward window.
    void Earn(const Ticket& ticket, Callback<> shown = {});
    bool RVShopFinishItem(int index);  // returns whether items remain
    static ResList RewardsOf(const Item& item);

    static Deal DealOf(const Item& item);  // for one that costs money
    std::optional<Deal> FindDeal(int shopId) const override;

    bool Time2PopUpRVShop();  // true also starts the pause until the next pop-up
    void PausePopUps();       // the player has the window open

private:
    const Ad::RvShopPriceRules* MatchPriceRules();
    void Finish(const Ticket& ticket);
    std::string CurrentRound() const override;
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;

    std::set<int> missingItems;  // have been logged
};

}

extern template class Framework::Manager<Game::DailyRVModel>;
