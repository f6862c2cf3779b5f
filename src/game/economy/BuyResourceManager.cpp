#include "game/economy/BuyResourceManager.h"

#include "game/economy/UserData.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"

namespace Game {

bool BuyResourceManager::TryShowBuyResource(int resId, const std::string& source, const std::string& storeSource) {
    if (resId == UserData::Energy && openEnergy) return openEnergy(source), true;
    if (resId == UserData::Diamond && openStore) return openStore(storeSource, ShopPlace::Gem), true;
    UIPopupHintTipsController::ShowTips(Localized("ui_lack_" + std::to_string(resId)));
    return false;
}

}
