#include "events/offers/streak/ContinueRechargeConfigManager.h"

#include <algorithm>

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

void ContinueRechargeConfigManager::Check(Game::SheetCheck& check) {
    using Pack = ContinueRechargeBuyAll;
    constexpr auto product = Game::eProductType::ContinueRecharge;
    Game::CheckSteps(check, ContinueRechargeResourceList, ContinueRechargeListList, product);
    check.Entries(ContinueRechargeListList, &ContinueRechargeList::ListData, 1, MostPacks);
    check.Goods(ContinueRechargeBuyAllList, &Pack::RewardId, &Pack::RewardNum);
    check.ShopRows(ContinueRechargeBuyAllList, &Pack::ConsumeAmount, product);
}

}
