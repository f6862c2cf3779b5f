#include "events/offers/week/WeekreWardConfigManager.h"

namespace Config {

void WeekreWardConfigManager::Check(Game::SheetCheck& check) {
    using Week = WeekRewardConfig;
    using Day = WeekRewardRewardConfig;
    using Order = WeekRewardOrderConfig;
    check.HasRows(WeekRewardConfigList);
    check.AboveZero(WeekRewardConfigList, &Week::OpenTime, &Week::Coefficient);
    check.ShopRows(WeekRewardConfigList, &Week::ShopId, Game::eProductType::WeekReward);
    check.ShopRows(WeekRewardConfigList, &Week::DiscountShopId, Game::eProductType::WeekReward);
    check.Each(WeekRewardConfigList, &Week::GroupId, "a group with seven days", [this](int group) {
        return std::ranges::count(WeekRewardRewardConfigList, group, &Day::GroupId) == Days;
    });
    check.Goods(WeekRewardRewardConfigList, &Day::RewardId, &Day::RewardNum);
    check.Sorted(WeekRewardOrderGroupList, &WeekRewardOrderGroup::Level);
    check.Entries(WeekRewardOrderGroupList, &WeekRewardOrderGroup::OrderIds, 1);
    check.Names(WeekRewardOrderGroupList, &WeekRewardOrderGroup::OrderIds, WeekRewardOrderConfigList);
    check.Once(WeekRewardOrderGroupList, &WeekRewardOrderGroup::OrderIds, &WeekRewardOrderGroup::Id);
    check.Entries(WeekRewardOrderConfigList, &Order::MinDifficulty, 1);
    check.Pairs(WeekRewardOrderConfigList, &Order::MinDifficulty, &Order::MaxDifficulty);
}

}
