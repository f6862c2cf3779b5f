#include "events/boards/butterfly/ButterflyWorkShopConfigManager.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/packs/PackRows.h"

namespace Config {

namespace PackRows = Game::PackRows;

namespace {

// The kinds, and what a player has claimed, name the slots by number. So a slot whose prize cannot be given stays, and
// pays what the one before it does.
bool MendSlots(ButterflyWorkShopConfig& rules) {
    Ints ids = rules.RewardId, counts = rules.RewardNum;
    if (!PackRows::DropBadContents(ids, counts)) return false;
    const size_t slots = ids.empty() ? 0 : rules.RewardId.size();
    rules.RewardId.resize(slots);
    rules.RewardNum.resize(slots);
    for (size_t i = 0; i < slots; ++i) {
        if (PackRows::AreContents({rules.RewardId[i]}, {rules.RewardNum[i]})) continue;
        rules.RewardId[i] = i > 0 ? rules.RewardId[i - 1] : ids.front();
        rules.RewardNum[i] = i > 0 ? rules.RewardNum[i - 1] : counts.front();
    }
    return true;
}

}

bool ButterflyWorkShopConfigManager::DropBadRows() {
    using std::ranges::all_of;
    auto isItem = [](int id) { return GameConfigManager::GetItemConfig(id) != nullptr; };
    // What only a later version has is never found. That takes nothing from the others.
    auto canBeFound = [&](const Ints& items) {
        return items.empty() || std::ranges::any_of(items, [&](int id) { return id < 0 || isItem(id); });
    };
    auto areRules = [&](const ButterflyWorkShopConfig& rules) {
        return !rules.RewardId.empty() && rules.RewardId.size() <= MostSlots &&
               GameConfigManager::GetMergeLine(rules.LineId) && rules.MaxWeight > 0 &&
               rules.Weight.size() == rules.OutPut.size() && canBeFound(rules.OutPut);
    };
    Mend(ButterflyWorkShopConfigList, MendSlots);
    if (!KeepSettings(*this, &ButterflyWorkShopConfigManager::ButterflyWorkShopConfigList, areRules)) return false;

    const int slots = static_cast<int>(ButterflyWorkShopConfigList.First()->RewardId.size());
    ButterflyWorkShopRewardConfigList.Keep([&](const ButterflyWorkShopRewardConfig& kind) {
        return kind.Id >= 1 && kind.Id <= MostKinds && !kind.Reward.empty() &&
               all_of(kind.Reward, [&](int slot) { return slot >= 1 && slot <= slots; });
    });
    RestoreKind(slots);
    Mend(ButterflyRandomConfigList, [this](ButterflyRandomConfig& row) {
        return std::erase_if(row.Order, [this](int kind) { return !ButterflyWorkShopRewardConfigList.Find(kind); }) > 0;
    });
    // Under a factor of nothing, every tap would bring an item.
    ButterflyWorkShopProductAttenuationConfigList.Keep(
        [](const ButterflyWorkShopProductAttenuationConfig& row) { return row.TotalWeightMulti > 0; });
    auto isOrder = [](const ButterflyRandomConfig& row) { return row.Id != 0 && !row.Order.empty(); };
    ButterflyWorkShopPackageConfigList.Keep([](const ButterflyWorkShopPackageConfig& row) {
        return PackRows::AreContents(row.RewardId, row.RewardCount) &&
               PackRows::IsShopRowOf(Game::eProductType::ButterflyWorkShop, row.ShopId);
    });
    return ButterflyRandomConfigList.Keep(isOrder) && StageRewardConfigList.Keep([&](const StageRewardConfig& row) {
        return !row.RewardId.empty() && isItem(row.RewardId.front());
    });
}

// A kind that is missing flies to the slots that no other has. Without it, a round would never end.
void ButterflyWorkShopConfigManager::RestoreKind(int slots) {
    std::vector<ButterflyWorkShopRewardConfig> kinds(ButterflyWorkShopRewardConfigList.begin(),
                                                     ButterflyWorkShopRewardConfigList.end());
    ButterflyWorkShopRewardConfig missing;
    for (int slot = 1; slot <= slots; ++slot)
        if (std::ranges::none_of(kinds, [slot](const auto& kind) { return std::ranges::count(kind.Reward, slot) > 0; }))
            missing.Reward.push_back(slot);
    for (const ButterflyRandomConfig& row : ButterflyRandomConfigList)
        for (int kind : row.Order)
            if (kind >= 1 && kind <= MostKinds && !ButterflyWorkShopRewardConfigList.Find(kind)) missing.Id = kind;
    if (missing.Id == 0 || missing.Reward.empty()) return;
    kinds.push_back(missing);
    ButterflyWorkShopRewardConfigList.Read(Platform::WriteJson(kinds));
}

}
