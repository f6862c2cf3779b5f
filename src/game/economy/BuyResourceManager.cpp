#include "game/economy/BuyResourceManager.h"

#include "game/economy/UserData.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"

namespace Game {

bool BuyResourceManager::TryShowBuyResource(int resId, const std::string& source, const std::string& /*data*/,
                                            const std::string& storeSource) {
    if (EnergyEntrance* energy = EnergyEntrance::Find(); energy && resId == UserData::Energy) {
        energy->Open(source);
        return true;
    }
    if (StoreEntrance* store = StoreEntrance::Find(); store && resId == UserData::Diamond) {
        store->Open(storeSource, ShopPlace::Gem);
        return true;
    }
    UIPopupHintTipsController::ShowTips(Localized("ui_lack_" + std::to_string(resId)));
    return false;
}

}
