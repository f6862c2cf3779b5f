#include "events/offers/week/WeekreWardConfigManager.h"

#include <algorithm>

#include "config/SheetRules.h"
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
    auto dropOrders = [this](WeekRewardOrderGroup& chain) {
        return std::erase_if(chain.OrderIds, [this](int id) { return !WeekRewardOrderConfigList.Find(id); }) > 0;
    };
    auto hasBands = [](const WeekRewardOrderConfig& order) {
        return order.MinDifficulty.size() == order.MaxDifficulty.size();
    };
    // A week that is too long has a day twice.
    auto isNewDay = [this](const WeekRewardRewardConfig& day) {
        auto isOfGroup = [&](const WeekRewardRewardConfig& each) { return each.GroupId == day.GroupId; };
        auto isSameDay = [&](const WeekRewardRewardConfig& each) { return isOfGroup(each) && each.Id == day.Id; };
        return std::ranges::count_if(WeekRewardRewardConfigList, isOfGroup) <= Days ||
               std::ranges::find_if(WeekRewardRewardConfigList, isSameDay) == &day;
    };
    WeekRewardRewardConfigList.Keep(isNewDay);
    WeekRewardRewardConfigList.Keep(hasContents);
    WeekRewardOrderConfigList.Keep(hasBands);
    Mend(WeekRewardOrderGroupList, dropOrders);
    WeekRewardOrderGroupList.Keep([](const WeekRewardOrderGroup& chain) { return !chain.OrderIds.empty(); });
    if (WeekRewardConfigList.IsEmpty()) return true;
    for (int group : Groups(*this)) FillWeek(group);

    // Somebody may have bought the week of a group that is known already.
    const Ints known = Groups(Instance()), sent = Groups(*this);
    WeekRewardConfigList.Keep(isWholeWeek);
    const Ints whole = Groups(*this);
    return !whole.empty() && std::ranges::none_of(known, [&](int group) {
        return std::ranges::count(sent, group) > 0 && std::ranges::count(whole, group) == 0;
    });
}

// Whoever pays for a week gets seven days. The day behind a missing one, or else the last one, comes twice.
void WeekreWardConfigManager::FillWeek(int group) {
    std::vector<WeekRewardRewardConfig> days(WeekRewardRewardConfigList.begin(), WeekRewardRewardConfigList.end());
    auto isOfWeek = [group](const WeekRewardRewardConfig& day) { return day.GroupId == group; };
    auto isTaken = [&days](int id) {
        return std::ranges::any_of(days, [id](const auto& day) { return day.Id == id; });
    };
    auto followsGap = [&](const auto& day) { return isOfWeek(day) && day.Id > 1 && !isTaken(day.Id - 1); };
    for (auto count = std::ranges::count_if(days, isOfWeek); 2 * count > Days && count < Days; ++count) {
        auto gap = std::ranges::find_if(days, followsGap);
        const bool isFound = gap != days.end();
        if (!isFound) gap = std::ranges::find_if(days.rbegin(), days.rend(), isOfWeek).base();
        WeekRewardRewardConfig day = isFound ? *gap : gap[-1];
        day.Id += isFound ? -1 : 1;
        while (isTaken(day.Id)) ++day.Id;
        days.insert(gap, day);
    }
    if (days.size() > WeekRewardRewardConfigList.Count()) WeekRewardRewardConfigList.Read(Platform::WriteJson(days));
}

}
