#include "events/offers/week/WeekreWardConfigManager.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Config {

namespace {

Ints Groups(const WeekreWardConfigManager& sheets) {
    Ints groups;
    for (const WeekRewardConfig& week : sheets.WeekRewardConfigList) groups.push_back(week.GroupId);
    return groups;
}

}

bool WeekreWardConfigManager::DropBadRows() {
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
    WeekRewardRewardConfigList.Keep(hasContents);
    WeekRewardOrderConfigList.Keep(hasBands);
    WeekRewardOrderGroupList.Keep(hasOrders);
    if (WeekRewardConfigList.IsEmpty()) return true;

    // Somebody may have bought the week of a group that is known already.
    const Ints known = Groups(Instance()), sent = Groups(*this);
    WeekRewardConfigList.Keep(isWholeWeek);
    const Ints whole = Groups(*this);
    return !whole.empty() && std::ranges::none_of(known, [&](int group) {
        return std::ranges::count(sent, group) > 0 && std::ranges::count(whole, group) == 0;
    });
}

}
