#pragma once
#include "config/FeatureConfig.h"
#include "liveops/groups/AdOfferTables.h"

namespace Game {

// Holds the offer tables that the segment rows refer to. The game reads them through AdConfigHandle.
class AdConfigExtendConfigManager : public Config::FeatureConfig<AdConfigExtendConfigManager> {
public:
    static constexpr const char* path = "configs/adextend/adextend";

    Config::Table<Ad::MysteryGift> MysteryGiftList{"mysterygift"};
    Config::Table<Ad::ConsumeExtend> ConsumeExtendList{"consumeextend"};
    Config::Table<Ad::FlashSale> FlashSaleList{"flashsale"};
    Config::Table<Ad::EnergyShop> EnergyShopList{"energyshop"};
    Config::Table<Ad::DailyFreeShop> DailyFreeShopList{"dailyfreeshop"};
    Config::Table<Ad::PigSale> PigSaleList{"pigsale"};
    Config::Table<Ad::IceBreakPack> IceBreakPackList{"icebreakpack"};
    Config::Table<Ad::BalloonPack> BalloonPackList{"balloonpack"};
    Config::Table<Ad::PigBank> PigBankList{"pigbank"};
    Config::Table<Ad::Production> ProductionList{"production"};
    Config::Table<Ad::BuyResource> BuyResourceList{"buyresource"};
    Config::Table<Ad::RvShopPriceRules> RvShopPriceRulesList{"rvshoppricerules"};
    Config::Table<Ad::RvShopPrice> RvShopPriceList{"rvshopprice"};
    Config::Table<Ad::RVshopList> RVshopListList{"rvshoplist"};
    Config::Table<Ad::RVshopResource> RVshopResourceList{"rvshopresource"};
};

}
