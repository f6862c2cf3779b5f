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
    // Or the round would never end.
    check.Each(ButterflyWorkShopConfigList, &Rules::RewardId, "slots that a kind flies to", [this](const Ints& prizes) {
        std::set<int> slots;
        for (const Kind& kind : ButterflyWorkShopRewardConfigList) slots.insert(kind.Reward.begin(), kind.Reward.end());
        return slots.size() == prizes.size();
    });
    check.Names(ButterflyRandomConfigList, &Round::Order, ButterflyWorkShopRewardConfigList);
    check.Each(ButterflyRandomConfigList, &Round::Order, "butterflies of each kind", [this](const Ints& order) {
        return std::set<int>(order.begin(), order.end()).size() == ButterflyWorkShopRewardConfigList.Count();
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
