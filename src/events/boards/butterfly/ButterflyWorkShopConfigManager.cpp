#include "events/boards/butterfly/ButterflyWorkShopConfigManager.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"

namespace Config {

bool ButterflyWorkShopConfigManager::DropBadRows() {
    using std::ranges::all_of;
    auto isItem = [](int id) { return GameConfigManager::GetItemConfig(id) != nullptr; };
    auto areRules = [&](const ButterflyWorkShopConfig& rules) {
        return !rules.RewardId.empty() && rules.RewardId.size() <= MostSlots &&
               rules.RewardNum.size() == rules.RewardId.size() && GameConfigManager::GetMergeLine(rules.LineId) &&
               rules.Weight.size() == rules.OutPut.size() &&
               all_of(rules.OutPut, [&](int id) { return id < 0 || isItem(id); });
    };
    if (!ButterflyWorkShopConfigList.Keep(areRules)) return false;

    const int slots = static_cast<int>(ButterflyWorkShopConfigList.First()->RewardId.size());
    ButterflyWorkShopRewardConfigList.Keep([&](const ButterflyWorkShopRewardConfig& kind) {
        return kind.Id >= 1 && kind.Id <= MostKinds && !kind.Reward.empty() &&
               all_of(kind.Reward, [&](int slot) { return slot >= 1 && slot <= slots; });
    });
    auto isOrder = [this](const ButterflyRandomConfig& row) {
        return row.Id != 0 && !row.Order.empty() &&
               all_of(row.Order, [this](int kind) { return ButterflyWorkShopRewardConfigList.Find(kind) != nullptr; });
    };
    ButterflyWorkShopPackageConfigList.Keep([](const ButterflyWorkShopPackageConfig& row) {
        return !row.RewardId.empty() && row.RewardId.size() == row.RewardCount.size();
    });
    return ButterflyRandomConfigList.Keep(isOrder) && StageRewardConfigList.Keep([&](const StageRewardConfig& row) {
        return !row.RewardId.empty() && isItem(row.RewardId.front());
    });
}

}
