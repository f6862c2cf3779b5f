#include "store/model/PurchaseTrial.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"

namespace Game {

Query<TrialSale> FirstRowOf(eProductType type, ResList (*goodsOf)(const Config::TableShop&)) {
    return Unowned([type, goodsOf] {
        auto rows = Config::GlobalConfigManager::GetTableShopByType(static_cast<int>(type));
        return rows.empty() ? TrialSale{} : TrialSale{rows.front()->id, goodsOf(*rows.front())};
    });
}

}
