#include "events/offers/lottery/RechargeLotteryConfigManager.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Config {

bool RechargeLotteryConfigManager::DropBadRows() {
    using namespace Game;
    auto hasWheels = [this](const RechargeLotteryGroup& group) {
        if (group.RewardGroupId.empty() || group.RechargeGroupId.size() < group.RewardGroupId.size()) return false;
        for (size_t i = 0; i < group.RewardGroupId.size(); ++i)
            if (!IsWholeWheel(group.RewardGroupId[i], group.RechargeGroupId[i])) return false;
        return true;
    };
    auto hasContents = [](const RechargeLotteryReward& slot) {
        return PackRows::AreContents(slot.RewardId, slot.RewardNum);
    };
    auto isSpin = [](const RechargeLotteryRecharge& spin) {
        bool canBeHad = spin.RechargeType == RechargeLotteryRecharge::Free ||
                        (spin.RechargeType == RechargeLotteryRecharge::Paid &&
                         PackRows::IsShopRowOf(eProductType::RechargeLottery, spin.RechargeId));
        return canBeHad && spin.Weight.size() == spin.RewardId.size() &&
               std::ranges::all_of(spin.Weight, [](int weight) { return weight >= 0; });
    };
    RechargeLotteryRewardList.Keep(hasContents);
    RechargeLotteryRechargeList.Keep(isSpin);
    return RechargeLotteryGroupList.IsEmpty() || RechargeLotteryGroupList.Keep(hasWheels);
}

// Each slot number is there once, and there is a spin for each.
bool RechargeLotteryConfigManager::IsWholeWheel(int rewardGroupId, int rechargeGroupId) const {
    Ints numbers;
    for (const RechargeLotteryReward& slot : RechargeLotteryRewardList)
        if (slot.GroupId == rewardGroupId) numbers.push_back(slot.Order);
    std::ranges::sort(numbers);
    auto isOfWheel = [=](const RechargeLotteryRecharge& spin) { return spin.GroupId == rechargeGroupId; };
    return numbers.size() == Slots && numbers.front() == 1 && numbers.back() == Slots &&
           std::ranges::adjacent_find(numbers) == numbers.end() &&
           std::ranges::count_if(RechargeLotteryRechargeList, isOfWheel) >= Slots;
}

}
