#include "events/offers/lottery/RechargeLotteryConfigManager.h"

namespace Config {

void RechargeLotteryConfigManager::Check(Game::SheetCheck& check) {
    using Slot = RechargeLotteryReward;
    using Spin = RechargeLotteryRecharge;
    check.Counted(RechargeLotteryRewardList, &Slot::Order, &Slot::GroupId);
    check.Goods(RechargeLotteryRewardList, &Slot::RewardId, &Slot::RewardNum);
    check.Each(RechargeLotteryRechargeList, &Spin::RechargeId, "a shop row of this event", [](const Spin& spin) {
        return spin.RechargeType == Spin::Free ||
               Game::PackRows::IsShopRowOf(Game::eProductType::RechargeLottery, spin.RechargeId);
    });
    check.Names(RechargeLotteryRechargeList, &Spin::RewardId, RechargeLotteryRewardList);
    check.Weights(RechargeLotteryRechargeList, &Spin::Weight, &Spin::RewardId);
    check.Each(RechargeLotteryGroupList, &RechargeLotteryGroup::RewardGroupId, "whole wheels",
               [this](const RechargeLotteryGroup& group) {
                   if (group.RewardGroupId.empty() || group.RechargeGroupId.size() < group.RewardGroupId.size())
                       return false;
                   for (size_t i = 0; i < group.RewardGroupId.size(); ++i)
                       if (!IsWheel(group.RewardGroupId[i], group.RechargeGroupId[i])) return false;
                   return true;
               });
}

// It has a spin for each of its slots.
bool RechargeLotteryConfigManager::IsWheel(int rewardGroupId, int rechargeGroupId) const {
    return std::ranges::count(RechargeLotteryRewardList, rewardGroupId, &RechargeLotteryReward::GroupId) == Slots &&
           std::ranges::count(RechargeLotteryRechargeList, rechargeGroupId, &RechargeLotteryRecharge::GroupId) >= Slots;
}

}
