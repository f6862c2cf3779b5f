#include "game/economy/BuyResourceManager.h"

#include "game/economy/UserData.h"

namespace Game {

bool BuyResourceManager::TryShowBuyResource(int resId, const std::string& source, const std::string& storeSource) {
    if (resId == UserData::Energy && openEnergy) return openEnergy(source), true;
    if (resId == UserData::Diamond && openStore) return openStore(storeSource, ShopPlace::Gem), true;
    return false;
}

}
