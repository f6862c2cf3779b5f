#include "events/offers/progress/GiftBagProgressConfigManager.h"

#include <algorithm>
#include <set>

#include "events/kit/packs/PackRows.h"

namespace Config {

bool GiftBagProgressConfigManager::IsSound() const {
    using namespace Game::PackRows;
    auto isPack = [](const GiftBagProgressGlobalConfig& pack) {
        return IsShopRowOf(Game::eProductType::GiftBagProgress, pack.ShopId) &&
               AreContents(pack.RewardId, pack.RewardNum);
    };
    std::set<int> ids;
    auto isTask = [&ids](const GiftBagProgressTaskConfig& task) {
        return ids.insert(task.Id).second && task.CollectCount > 0 && AreContents(task.RewardId, task.RewardNum);
    };
    return std::ranges::all_of(GiftBagProgressGlobalConfigList, isPack) &&
           std::ranges::all_of(GiftBagProgressTaskConfigList, isTask);
}

}
