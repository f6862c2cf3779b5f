#include "events/offers/progress/GiftBagProgressConfigManager.h"

#include <algorithm>
#include <set>

#include "events/kit/packs/PackRows.h"

namespace Config {

bool GiftBagProgressConfigManager::DropBadRows() {
    using namespace Game::PackRows;
    auto isPack = [](const GiftBagProgressGlobalConfig& pack) {
        return IsShopRowOf(Game::eProductType::GiftBagProgress, pack.ShopId) &&
               AreContents(pack.RewardId, pack.RewardNum);
    };
    std::set<int> ids;
    auto isTask = [&ids](const GiftBagProgressTaskConfig& task) {
        return ids.insert(task.Id).second && task.CollectCount > 0 && AreContents(task.RewardId, task.RewardNum);
    };
    // An empty sheet offers nothing to anybody.
    return (GiftBagProgressGlobalConfigList.IsEmpty() || GiftBagProgressGlobalConfigList.Keep(isPack)) &&
           (GiftBagProgressTaskConfigList.IsEmpty() || GiftBagProgressTaskConfigList.Keep(isTask));
}

}
