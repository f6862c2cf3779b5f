#include "events/offers/week/WeekreWardConfigManager.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Config {

bool WeekreWardConfigManager::IsSound() const {
    using namespace Game;
    auto isWholeWeek = [this](const WeekRewardConfig& week) {
        auto isOfGroup = [&](const WeekRewardRewardConfig& day) { return day.GroupId == week.GroupId; };
        return week.OpenTime > 0 && week.Coefficient > 0 &&
               std::ranges::count_if(WeekRewardRewardConfigList, isOfGroup) == Days &&
               PackRows::IsShopRowOf(eProductType::WeekReward, week.ShopId) &&
               PackRows::IsShopRowOf(eProductType::WeekReward, week.DiscountShopId);
    };
    auto hasContents = [](const WeekRewardRewardConfig& day) {
        return PackRows::AreContents(day.RewardId, day.RewardNum);
    };
    auto hasOrders = [this](const WeekRewardOrderGroup& chain) {
        return !chain.OrderIds.empty() &&
               std::ranges::all_of(chain.OrderIds, [this](int id) { return WeekRewardOrderConfigList.Find(id); });
    };
    auto hasBands = [](const WeekRewardOrderConfig& order) {
        return order.MinDifficulty.size() == order.MaxDifficulty.size();
    };
    return std::ranges::all_of(WeekRewardConfigList, isWholeWeek) &&
           std::ranges::all_of(WeekRewardRewardConfigList, hasContents) &&
           std::ranges::all_of(WeekRewardOrderGroupList, hasOrders) &&
           std::ranges::all_of(WeekRewardOrderConfigList, hasBands);
}

}
