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

bool ContinueRechargeConfigManager::DropBadRows() {
    using namespace Game::PackRows;
    constexpr auto product = Game::eProductType::ContinueRecharge;
    ContinueRechargeBuyAllList.Keep([](const ContinueRechargeBuyAll& pack) {
        return AreContents(pack.RewardId, pack.RewardNum) && IsShopRowOf(product, pack.ConsumeAmount);
    });
    if (!Game::DropBadSteps(ContinueRechargeResourceList, ContinueRechargeListList, product)) return false;
    return ContinueRechargeListList.IsEmpty() ||
           ContinueRechargeListList.Keep([this](const ContinueRechargeList& group) {
               const size_t packs = PacksOf(group).size();
               return packs > 0 && packs <= MostPacks;
           });
}

}
