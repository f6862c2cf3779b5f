#include "store/model/ShopShelves.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/PayLevelModel.h"
#include "sdk/api/ServerDay.h"
#include "store/model/ShopShorthands.h"
#include "store/model/StoreModel.h"

namespace Game {

const Ad::Common* ShopShelves::TryRefreshGemCommon() {
    StorageShop& shop = *SavedHome().shopData;
    if (shop.gemGroupId < 1 || !ServerDay::IsToday(shop.gemGroupLastRefreshTime)) {
        shop.gemGroupId = AdConfigHandle::Instance().GetCommonID();
        shop.gemGroupLastRefreshTime = Shop::ServerMs();
    }
    return AdConfigHandle::Instance().GetCommonById(shop.gemGroupId);
}

std::vector<const Config::TableShop*> ShopShelves::GetGemShow(bool isFold) {
    const Ad::Common* segment = isFold ? TryRefreshGemCommon() : nullptr;
    auto shelf = Config::GlobalConfigManager::GetGemShow(segment ? &segment->DiamondGoodsFold : nullptr);
    std::erase_if(shelf, [](const Config::TableShop* row) { return !StoreModel::Instance().IsOnSale(*row); });
    return shelf;
}

bool ShopShelves::ShowTag(const Config::TableShop& shop, bool isFold) {
    const Ad::Common* segment = TryRefreshGemCommon();
    return segment && shop.showDiscount > 0 &&
           Shop::Contains(isFold ? segment->ShowSaleInFold : segment->ShowSaleInAll, shop.id);
}

std::vector<const Config::TableEnergyPackage*> ShopShelves::GetEnergyPackages() {
    const auto* level = PayLevelModel::Instance().GetCurPayLevelConfig();
    if (!level) return {};
    return Config::GlobalConfigManager::GetEnergyPackages(level->EnergyPackageGroupId);
}

}
