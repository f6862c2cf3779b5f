#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "game/economy/FlashSale.h"
#include "game/economy/FunctionUnlock.h"
#include "plugins/SDK.h"
#include "sdk/storage/records/Shop.h"
#include "store/model/StoreContents.h"
#include "store/model/StoreModel.h"
#include "store/purchases/IAPManager.h"

namespace Game {

namespace {

// Lets the windows of the board sell what the flash sale has.
class FlashSaleOnBoard : public FlashSale {
    static StoreItemPtr SlotOf(int itemId) { return StoreModel::Instance().GetStorageStoreItem(itemId); }

    std::optional<Offer> Find(int itemId) const override {
        // Reading renews the list, and the scripted first one must wait for the player who can see it.
        if (!FunctionUnlock::IsOpen(FuncUnlockType::FlashSale)) return std::nullopt;
        StoreModel::Instance().GetFlashSaleItems();
        if (!StoreModel::Instance().IsHaveFlashItem(itemId)) return std::nullopt;
        StoreItemPtr slot = SlotOf(itemId);
        return Offer{.price = StoreModel::GetFlashSaleItemPrice(*slot),
                     .placement = slot->priceType == SaleItem::Videos ? StoreModel::PlacementOf(*slot) : "",
                     .watched = slot->rvWatched};
    }

    bool AddWatchRvCount(int itemId) override {
        StoreItemPtr slot = SlotOf(itemId);
        // If the list was renewed meanwhile, no further video can be watched for the item, so this one is enough.
        if (!slot || slot->priceType != SaleItem::Videos) return true;
        ++slot->rvWatched;
        StoreModel::Instance().flashVideoWatched.Raise();
        if (slot->rvWatched < StoreModel::GetFlashSaleItemPrice(*slot)) return false;
        slot->rvWatched = 0;
        return true;
    }

    void BuyFlashSaleItem(int itemId) override {
        if (StoreItemPtr slot = SlotOf(itemId)) StoreModel::Instance().BuyFlashSaleItem(*slot);
    }
};

class StorePurchaseClient : public Bridgekit::PurchaseClient {
    Object* Create() override { return &IAPManager::Instance(); }
};

}

void AddStoreModel(Feature& feature) {
    StoreContents::AddKinds(feature);
    feature.Provide<FlashSaleOnBoard>();
    feature.Provide<StorePurchaseClient>();
    feature.OnLoad(LoadStep::Purchases, [] { StoreModel::Instance().ConnectToStore(); });
    SceneHooks::Instance().homeEntered.Add(HomeStep::Payments,
                                           [] { StoreModel::Instance().CheckVerifyUnfulfilledPayments(); });
}

}
