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
    Ints broken;
    ContinueRechargeResourceList.Keep([&broken](const ContinueRechargeResource& pack) {
        const bool isPaid = pack.ConsumeType == ContinueRechargeResource::Paid;
        const bool isSound =
            AreContents(pack.RewardId, pack.RewardNum) && (!isPaid || IsShopRowOf(product, pack.ConsumeAmount));
        if (!isSound) broken.push_back(pack.Id);
        return isSound;
    });
    // A group goes with any of its packs: without one that is sold, the free one would come too soon.
    return ContinueRechargeListList.IsEmpty() || ContinueRechargeListList.Keep([&](const ContinueRechargeList& group) {
        const size_t packs = PacksOf(group).size();
        const Ints& ids = group.ListData;
        return packs > 0 && packs <= MostPacks && std::ranges::find_first_of(ids, broken) == ids.end();
    });
}

}
