#pragma once
// Picks the rows of the ad configuration that apply to this player. Offers and events take their switches and groups
// from the segment row:
//
//   const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();      // include liveops/groups/AdTables.h
//   int group = segment ? segment->SoloRacingGroup : 1;
//
// A missing row is null and a missing selection is empty. Rows stay valid for the whole run. Queries for a single row
// allocate nothing, so gates may ask every frame.
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Config {
template <class Row>
class Table;
}

namespace Game {

namespace Ad {
// AdTables.h
struct Bonus;
struct Common;
struct Global;
struct InterstitialAd;
struct RVAd;
// AdOfferTables.h
struct BalloonPack;
struct BuyResource;
struct ConsumeExtend;
struct DailyFreeShop;
struct EnergyShop;
struct FlashSale;
struct IceBreakPack;
struct MysteryGift;
struct PigBank;
struct PigSale;
struct Production;
struct RVshopList;
struct RVshopResource;
struct RvShopPrice;
struct RvShopPriceRules;

// One reward of a video: a resource or merge item.
struct Reward {
    int id = 0;
    int count = 0;
    bool operator==(const Reward&) const = default;
};
}

class AdConfigHandle : public Singleton<AdConfigHandle> {
public:
    template <class Row>
    using Rows = std::vector<const Row*>;
    // Whether the reward is only shown, or paid, so that another one comes next.
    enum class BonusIndex { Keep, Update };

    // The player's segment.
    int GetPlatformGroup() const;  // 11 iOS in the US, 12 iOS elsewhere, 21 and 22 for other platforms
    Rows<Ad::Common> GetAdCommons() const;
    const Ad::Common* GetCommon() const;
    const Ad::Common* GetCommon(int subUserGroup) const;
    int GetCommonID() const;
    const Ad::Common* GetCommonById(int id) const;
    const Ad::Common* GetCommonByUserTypeId() const;
    const Ad::Common* GetCommonByUserTypeId(int typeId) const;
    const Ad::Global* GetGlobal() const;
    int GetServerSubUserType() const { return -1; }  // the server assigns none

    // Placements.
    Rows<Ad::RVAd> GetRvAds() const;
    const Ad::RVAd* GetRvAd(int subUserGroup, std::string_view placeId) const;
    Rows<Ad::InterstitialAd> GetInterstitialAds() const;
    const Ad::InterstitialAd* GetInterstitialAd(int subUserGroup, std::string_view placeId) const;
    // What a video pays next.
    std::vector<Ad::Reward> GetBonus(std::string_view placeId, BonusIndex index = BonusIndex::Keep) const;
    std::vector<Ad::Reward> GetBonus(int id, BonusIndex index = BonusIndex::Keep) const;

    // Values of the segment row, with a fallback for a player who has none.
    int GetRvSpeedUpFactor() const;
    int GetDailyRewardType() const;
    int GetLuckBalloonData() const;
    const std::vector<int>* GetLuckBalloonResIds() const;
    int GetRvShopRefreshCd() const;
    int GetMysteryGiftConsumeData() const;
    bool IsAdGroup() const;
    float GetBalloonCheckTime() const;

    // The video shop.
    int GetDailyRvShowModel() const;
    const Ad::RVshopList* GetRvShop() const;
    const Ad::RVshopList* GetRvShop(int shopId) const { return GetRvShopListByID(shopId); }
    const Ad::RVshopList* GetRvShopListByID(int shopId) const;
    Rows<Ad::RVshopList> GetRvShopListByGroup(int group) const;
    const Ad::RVshopResource* GetRVshopResource(int id) const;
    const Config::Table<Ad::RvShopPriceRules>& GetRvShopPriceRules() const;
    const Ad::RvShopPrice* GetRvShopPrice() const;

    // The store's shelves.
    Rows<Ad::FlashSale> GetFlashSales(int flashSaleGroup) const;
    const Ad::FlashSale* GetFlashSaleByID(int id);  // within the saved group, which it repairs first
    const Ad::PigSale* GetPigSale() const;
    Rows<Ad::EnergyShop> GetEnergyShops() const;
    const Ad::DailyFreeShop* GetDailyFreeShop() const;

    // Packs and other offers.
    const Ad::BuyResource* GetBuyResource(int id) const;
    const Ad::Production* GetProduction() const;
    const Ad::ConsumeExtend* GetConsumeExtendID(int id) const;
    const Ad::PigBank* GetPigBank(int id) const;
    Rows<Ad::BalloonPack> GetBallPack() const;
    const Ad::BalloonPack* GetBallPack(int id) const;
    Rows<Ad::IceBreakPack> GetIceBreakPacks();  // of the saved group, which it repairs first
    const Config::Table<Ad::IceBreakPack>& GetIceBreakRemoveAdsPacks() const;
    const Ad::IceBreakPack* GetIceBreakPackByShopID(int shopID);
    const Ad::IceBreakPack* GetIceBreakPackRemoveAdsByShopID(int shopID) const;
    const Ad::MysteryGift* GetMysteryGift() const;
};

}

extern template class Framework::Singleton<Game::AdConfigHandle>;
