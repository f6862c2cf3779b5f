#include "events/offers/lottery/RechargeLotteryConfigManager.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "events/kit/packs/PackRows.h"

namespace Config {

bool RechargeLotteryConfigManager::DropBadRows() {
    using namespace Game;
    RechargeLotteryRewardList.Keep(
        [](const RechargeLotteryReward& slot) { return PackRows::AreContents(slot.RewardId, slot.RewardNum); });
    FillGaps(RechargeLotteryRewardList, Slots, &RechargeLotteryReward::Order, &RechargeLotteryReward::GroupId);

    auto isSlot = [this](int id) { return RechargeLotteryRewardList.Find(id) != nullptr; };
    RechargeLotteryRechargeList.Keep([&](const RechargeLotteryRecharge& spin) {
        bool canBeHad = spin.RechargeType == RechargeLotteryRecharge::Free ||
                        (spin.RechargeType == RechargeLotteryRecharge::Paid &&
                         PackRows::IsShopRowOf(eProductType::RechargeLottery, spin.RechargeId));
        return canBeHad && spin.Weight.size() == spin.RewardId.size() &&
               2 * std::ranges::count_if(spin.RewardId, isSlot) > std::ssize(spin.RewardId) &&
               std::ranges::all_of(spin.Weight, [](int weight) { return weight >= 0; });
    });
    return RechargeLotteryGroupList.IsEmpty() || RechargeLotteryGroupList.Keep([this](const auto& group) {
        if (group.RewardGroupId.empty() || group.RechargeGroupId.size() < group.RewardGroupId.size()) return false;
        for (size_t i = 0; i < group.RewardGroupId.size(); ++i)
            if (!IsWheel(group.RewardGroupId[i], group.RechargeGroupId[i])) return false;
        return true;
    });
}

// A few spins may be missing, since the last one comes again.
bool RechargeLotteryConfigManager::IsWheel(int rewardGroupId, int rechargeGroupId) const {
    auto count = [](const auto& rows, int group) {
        return std::ranges::count_if(rows, [group](const auto& row) { return row.GroupId == group; });
    };
    return count(RechargeLotteryRewardList, rewardGroupId) == Slots &&
           2 * count(RechargeLotteryRechargeList, rechargeGroupId) > Slots;
}

}
