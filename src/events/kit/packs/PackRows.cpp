#include "events/kit/packs/PackRows.h"

#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "liveops/groups/PayLevelModel.h"

namespace Game::PackRows {

const Config::TablePayLevelConfig& PayLevel() {
    static const Config::TablePayLevelConfig none;
    const Config::TablePayLevelConfig* row = PayLevelModel::Instance().GetCurPayLevelConfig();
    return row ? *row : none;
}

bool AreContents(const std::vector<int>& ids, const std::vector<int>& counts) {
    if (ids.empty() || counts.size() < ids.size()) return false;
    for (size_t i = 0; i < ids.size(); ++i) {
        bool exists = UserData::IsResource(ids[i]) || Config::GameConfigManager::GetItemConfig(ids[i]);
        if (!exists || counts[i] < 1) return false;
    }
    return true;
}

bool IsShopRowOf(eProductType product, int shopId) {
    const Config::TableShop* row = Config::GlobalConfigManager::GetTableShopByID(shopId);
    return row && row->productType == static_cast<int>(product);
}

}
