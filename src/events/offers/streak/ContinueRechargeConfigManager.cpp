#include "events/offers/streak/ContinueRechargeConfigManager.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Config {

const ContinueRechargeList* ContinueRechargeConfigManager::FindGroup(int groupId) const {
    for (const ContinueRechargeList& group : ContinueRechargeListList)
        if (groupId > 0 && group.UserGroup == groupId) return &group;
    return nullptr;
}

std::vector<const ContinueRechargeResource*> ContinueRechargeConfigManager::PacksOf(
    const ContinueRechargeList& group) const {
    return ContinueRechargeResourceList.Where(
        [&](const ContinueRechargeResource& pack) { return std::ranges::count(group.ListData, pack.Id) > 0; });
}

bool ContinueRechargeConfigManager::IsSound() const {
    using namespace Game::PackRows;
    constexpr auto product = Game::eProductType::ContinueRecharge;
    for (const ContinueRechargeList& group : ContinueRechargeListList)
        if (PacksOf(group).size() > MostPacks) return false;
    for (const ContinueRechargeResource& pack : ContinueRechargeResourceList) {
        if (!AreContents(pack.RewardId, pack.RewardNum)) return false;
        if (pack.ConsumeType == ContinueRechargeResource::Paid && !IsShopRowOf(product, pack.ConsumeAmount))
            return false;
    }
    return std::ranges::all_of(ContinueRechargeBuyAllList, [](const ContinueRechargeBuyAll& pack) {
        return AreContents(pack.RewardId, pack.RewardNum) && IsShopRowOf(product, pack.ConsumeAmount);
    });
}

}
