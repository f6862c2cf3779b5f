#include "events/boards/butterfly/ButterflyWorkShopConfigManager.h"

#include "config/merge/GameConfigManager.h"

namespace Config {

void ButterflyWorkShopConfigManager::Check(Game::SheetCheck& check) {
    using Rules = ButterflyWorkShopConfig;
    using Kind = ButterflyWorkShopRewardConfig;
    using Round = ButterflyRandomConfig;
    using Rarity = ButterflyWorkShopProductAttenuationConfig;
    using Pack = ButterflyWorkShopPackageConfig;
    check.HasRows(ButterflyWorkShopConfigList, ButterflyRandomConfigList, StageRewardConfigList);
    check.Each(ButterflyWorkShopConfigList, &Rules::LineId, "a line", GameConfigManager::GetMergeLine);
    check.AboveZero(ButterflyWorkShopConfigList, &Rules::MaxWeight);
    check.Pairs(ButterflyWorkShopConfigList, &Rules::Weight, &Rules::OutPut);
    check.Entries(ButterflyWorkShopConfigList, &Rules::RewardId, 1, MostSlots);
    check.Goods(ButterflyWorkShopConfigList, &Rules::RewardId, &Rules::RewardNum);

    check.Each(ButterflyWorkShopRewardConfigList, &Kind::Id, "a kind that the window can show",
               [](int id) { return id >= 1 && id <= MostKinds; });
    check.Each(ButterflyWorkShopRewardConfigList, &Kind::Reward, "slots of a round", [this](const Ints& slots) {
        const int count = static_cast<int>(ButterflyWorkShopConfigList[0].RewardId.size());
        return !slots.empty() && std::ranges::all_of(slots, [=](int slot) { return slot >= 1 && slot <= count; });
    });
    check.Names(ButterflyRandomConfigList, &Round::Order, ButterflyWorkShopRewardConfigList);
    // Or the round would never end.
    check.Each(ButterflyRandomConfigList, &Round::Order, "butterflies for each slot", [this](const Ints& order) {
        std::set<int> slots;
        for (int id : order) {
            const Ints& reached = ButterflyWorkShopRewardConfigList.Find(id)->Reward;
            slots.insert(reached.begin(), reached.end());
        }
        return slots.size() == ButterflyWorkShopConfigList[0].RewardId.size();
    });
    check.Sorted(ButterflyWorkShopProductAttenuationConfigList, &Rarity::ProductCount);
    check.AboveZero(ButterflyWorkShopProductAttenuationConfigList, &Rarity::TotalWeightMulti);
    check.AboveZero(StageRewardConfigList, &StageRewardConfig::Score);
    check.Each(StageRewardConfigList, &StageRewardConfig::RewardId, "an item",
               [](const Ints& items) { return !items.empty() && GameConfigManager::GetItemConfig(items.front()); });
    check.Goods(ButterflyWorkShopPackageConfigList, &Pack::RewardId, &Pack::RewardCount);
    check.ShopRows(ButterflyWorkShopPackageConfigList, &Pack::ShopId, Game::eProductType::ButterflyWorkShop);
}

}
