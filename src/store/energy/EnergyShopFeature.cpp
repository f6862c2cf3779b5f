#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "framework/Feature.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "liveops/slots/HomeSlots.h"
#include "store/energy/EnergyGiftPackageModel.h"
#include "store/energy/UIBuyDiamondController.h"
#include "store/energy/UIBuyEnergyController.h"
#include "store/energy/UIBuyResourcesController.h"
#include "store/energy/UIPopupEnergyBuyController.h"
#include "store/model/ProductKind.h"
#include "store/model/PurchaseTrial.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

class RefillWindow : public EnergyEntrance {
    void Open(const std::string& source) override { UIBuyEnergyController::OpenUI(source); }
};

ResList ResourceOfferGoods(const Config::TableShop& row) {
    return {BuyResourceManager::Instance().FindReward(row).value()};
}

}

void AddEnergyShop(Feature& feature) {
    using Config::TableShop;
    feature.Window<UIBuyEnergyController>(UINameConst::UIBuyEnergy);
    feature.Provide<RefillWindow>();

    feature.Window<UIPopupEnergyBuyController>(UINameConst::UIPopupEnergyBuy);
    AddPackProduct(feature, EnergyGiftPackageModel::Instance(),
                   {.contents = {"configs/global/energypackage", "itemId", "ItemNum"}});
    feature.Add(HomePack{.kind = HomePack::Energy,
                         .isOpen = [] { return EnergyGiftPackageModel::Instance().IsCanShow(); },
                         .timeText = [] { return EnergyGiftPackageModel::Instance().GetPackageLeftTimeString(); },
                         .open = [](std::string_view) { UIManager::Open<UIPopupEnergyBuyController>(); }});

    feature.Window<UIBuyDiamondController>(UINameConst::UIBuyDiamond);
    feature.Window<UIBuyResourcesController>(UINameConst::UIBuyResources, [] {
        BuyResourceManager::Instance().InitResData(UserData::Coin);
        return ResourceOfferArgs{.resId = UserData::Coin};
    });
    feature.Add(ProductKind{
        .type = eProductType::BuyResources,
        .grant = [](const TableShop& row) { BuyResourceManager::Instance().PurchaseSuccess(row); },
        .canGrant = [](const TableShop& row) { return BuyResourceManager::Instance().FindReward(row).has_value(); }});
    feature.Add(PurchaseTrial{eProductType::BuyResources, FirstRowOf(eProductType::BuyResources, ResourceOfferGoods)});
}

}
