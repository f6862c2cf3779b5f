#include "framework/Feature.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/FunctionUnlock.h"
#include "services/localization/LocalizationManager.h"
#include "store/energy/UIBuyResourcesController.h"
#include "store/model/StoreModel.h"
#include "store/window/UIStoreController.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

class ShopDoor : public StoreEntrance {
    void Open(const std::string& source, BuyResourceManager::ShopPlace place) override {
        // Before the shop opens, the player should at least learn why nothing happens.
        if (!FunctionUnlock::IsOpen(FuncUnlockType::GameStore))
            return UIPopupHintTipsController::ShowTips(Localized("ui_lack_101"));
        UIStoreController::OpenUI(source,
                                  place == BuyResourceManager::ShopPlace::Gem ? ShowArea::Gem : ShowArea::Flash);
    }
    bool HasFreeThings() const override { return StoreModel::Instance().IsCanGetFree(); }
    void OpenOffer(const ResourceOfferArgs& offer) override { UIManager::Open<UIBuyResourcesController>(offer); }
};

}

void AddShopWindow(Feature& feature) {
    feature.Window<UIStoreController>(UINameConst::UIStore);
    feature.Provide<ShopDoor>();
}

}
