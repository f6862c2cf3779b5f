#include "events/boards/butterfly/ButterflyWorkShopConfigManager.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"

namespace Config {

bool ButterflyWorkShopConfigManager::IsSound() const {
    using std::ranges::all_of;
    const ButterflyWorkShopConfig* rules = ButterflyWorkShopConfigList.First();
    if (!rules || ButterflyRandomConfigList.IsEmpty() || StageRewardConfigList.IsEmpty()) return false;
    int slots = static_cast<int>(rules->RewardId.size());

    auto isItem = [](int id) { return GameConfigManager::GetItemConfig(id) != nullptr; };
    auto isSoundKind = [&](const ButterflyWorkShopRewardConfig& kind) {
        return kind.Id >= 1 && kind.Id <= MostKinds && !kind.Reward.empty() &&
               all_of(kind.Reward, [&](int slot) { return slot >= 1 && slot <= slots; });
    };
    auto isSoundOrder = [&](const ButterflyRandomConfig& row) {
        return row.Id != 0 && !row.Order.empty() &&
               all_of(row.Order, [&](int kind) { return ButterflyWorkShopRewardConfigList.Find(kind) != nullptr; });
    };
    auto isSoundStage = [&](const StageRewardConfig& row) { return !row.RewardId.empty() && isItem(row.RewardId[0]); };
    auto isSoundPackage = [](const ButterflyWorkShopPackageConfig& row) {
        return !row.RewardId.empty() && row.RewardId.size() == row.RewardCount.size();
    };
    return slots >= 1 && slots <= MostSlots && rules->RewardNum.size() == rules->RewardId.size() &&
           GameConfigManager::GetMergeLine(rules->LineId) && rules->Weight.size() == rules->OutPut.size() &&
           all_of(rules->OutPut, [&](int id) { return id < 0 || isItem(id); }) &&
           all_of(ButterflyWorkShopRewardConfigList, isSoundKind) && all_of(ButterflyRandomConfigList, isSoundOrder) &&
           all_of(StageRewardConfigList, isSoundStage) && all_of(ButterflyWorkShopPackageConfigList, isSoundPackage);
}

}
